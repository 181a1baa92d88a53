using Kestro.Mediator;
using Pexa.Meta.Operations;
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.Presenters.Roadmap;

/// <summary>
/// The track of the roadmap. With a stick or arrow keys, the player moves a highlight between the rewards that can be
/// claimed, and scrolls where there are none.
/// </summary>
public sealed class OrtellPathRoadmapControl
    : SingleFocusItemRoadmapControl<
        IBaseRoadmapMilestonePresentationModel,
        IRoadmapNavigationButtonPresentationModel,
        RoadmapNavigationButtonControl
    >
{
    /// <summary>Distance between the left edge of the screen and the first card.</summary>
    const float FirstCardMargin = 32;

    IInputDeviceDetector _devices = null!;
    IVirtualPromptButtonFactory _keys = null!;
    IMediator _mediator = null!;
    IBaseRoadmapMilestonePresentationModel? _highlighted;

    IEnumerable<int> Unclaimed => _mediator.Dispatch(new RoadmapQuery.GetUnclaimedRewardIndexes());

    public void SetDependency(IInputDeviceDetector devices, IVirtualPromptButtonFactory keys, IMediator mediator)
    {
        _devices = devices;
        _keys = keys;
        _mediator = mediator;
    }

    /// <summary>
    /// Moves the highlight on, from a reward that has just been claimed to the nearest one that still can be. It looks
    /// equally far to both sides, up to the nearer end of the track.
    /// </summary>
    public void OnSelectedClaimed()
    {
        if (_highlighted is not { Level: var claimed })
            return;

        Deselect();
        for (var distance = 1; IsOnTrack(claimed - distance) && IsOnTrack(claimed + distance); distance++)
            foreach (var level in (ReadOnlySpan<int>)[claimed - distance, claimed + distance])
                if (IsReady(level))
                {
                    GoToAndHighlight(level);
                    return;
                }
    }

    protected override IRoadmapNavigationButtonPresentationModel CreateNavigationButtonModel() =>
        new RoadmapNavigationButtonPresentationModel();

    /// <summary>
    /// Scrolls to the player's level, and from there to the nearest position at which the left edge of the screen
    /// cuts through no card.
    /// </summary>
    protected override void JumpToCurrent()
    {
        base.JumpToCurrent();
        var starts = Enumerable.Range(0, Model.Items.Count).Select(index => List.PositionOf(index) - FirstCardMargin);
        var nearest = starts.MinBy(start => MathF.Abs(start - List.ScrollPosition));
        List.ScrollPosition = Math.Clamp(nearest, 0, List.Scroll.Hidden.X);
    }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        var pads = _devices.CurrentDeviceType.Where(device => device.IsGamepad() && _highlighted == null);
        modelBindings.Add(pads.Subscribe(_ => SelectCurrentAvailableElement()));

        var stick = _keys.Create(
            UiKeyCommand.LeftStickAxis,
            true,
            Object,
            BottomPanelHintInfo.BottomPanelNavigationHint,
            ClickSoundType.Common
        );
        modelBindings.Add(stick.OnClickDirection(GridNavDirection.Left).Subscribe(_ => ScrollReward(-1)));
        modelBindings.Add(stick.OnClickDirection(GridNavDirection.Right).Subscribe(_ => ScrollReward(1)));
    }

    void ScrollReward(int step)
    {
        if (_highlighted == null && Unclaimed.Any())
        {
            SelectCurrentAvailableElement();
            return;
        }

        for (var level = _highlighted?.Level + step ?? 0; IsOnTrack(level); level += step)
        {
            if (!IsReady(level))
                continue;
            GoToAndHighlight(level);
            return;
        }
        List.Scroll.Glide(List.Scroll.Offset + new Vector2(step * List.ViewportLength / 3, 0));
    }

    /// <summary>
    /// Highlights the reward at which the track opens, if it can be claimed, and otherwise the last one that can be.
    /// </summary>
    void SelectCurrentAvailableElement()
    {
        var last = Unclaimed.LastOrDefault();
        if (last == 0)
            Deselect();
        else
            GoToAndHighlight(last > 1 && IsReady(last - 1) ? last - 1 : last);
    }

    bool IsOnTrack(int level) => level >= 1 && level < Model.Items.Count;

    bool IsReady(int level) => Model.Items[level].GetCurrentState() == RoadmapMilestoneState.Ready;

    void GoToAndHighlight(int level)
    {
        Deselect();
        _highlighted = Model.Items[level];
        _highlighted.SetHighlighted(true);
        Model.FocusItem(level);
    }

    void Deselect()
    {
        _highlighted?.SetHighlighted(false);
        _highlighted = null;
    }
}
