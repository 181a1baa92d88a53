/*
 * Lays out the track and its progress bar, and tells the base control which milestones deserve
 * focus and navigation buttons. The overrides ask the pass model through Track and fall back to
 * neutral answers when the model is of another type.
 */
namespace Pexa.Meta.Presenters.Pass;

/// <summary>The track of the pass with its progress bar. It opens at the player's level.</summary>
public sealed class FandraPassRoadmapControl
    : MultipleFocusItemRoadmapControl<
        IFandraPassMilestonePresentationModel,
        IRoadmapNavigationRewardButtonPresentationModel,
        RoadmapNavigationRewardButtonControl
    >
{
    int[] _valuableIndices = [];

    public RectTransform FillArea { get; set; } = null!;
    public ProgressBarControl Progress { get; set; } = null!;

    FandraPassRoadmapPresentationModel? Track => Model as FandraPassRoadmapPresentationModel;

    protected override ReadOnlySpan<int> GetFocusItemsIndicesSorted() => _valuableIndices;

    protected override IRoadmapNavigationRewardButtonPresentationModel? CreateNavigationButtonForIndex(int index) =>
        Track?.GetNavigationButtonModel(index);

    protected override IObservable<Unit> NavigationButtonUpdateObservable() =>
        Track?.GetNavigationButtonUpdateObservable() ?? base.NavigationButtonUpdateObservable();

    protected override bool ShouldIgnoreNavigationIndex(int index) =>
        Track?.ShouldIgnoreNavigationIndex(index) ?? false;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // Filled before the base call, so that GetFocusItemsIndicesSorted already answers for the
        // new model if the base asks. Indices 9, 3, 5 become 3, 5, 9.
        _valuableIndices = [.. Track?.GetValuableIndices().Order() ?? Enumerable.Empty<int>()];
        base.OnModelUpdate(modelBindings);
        if (Track is not { } track)
            return;

        // Spacing comes first, because the start of the bar depends on it: a first cell at 100
        // with size 80 and spacing 10 gives 100 - 40 - 10 = 50.
        List.Spacing = track.Gaps.Space;
        List.Padding = new Vector4(track.Gaps.LeftPadding, 0, track.Gaps.RightPadding, 0);
        // The bar begins one level before the middle of the first cell.
        FillArea.AnchoredPosition = new Vector2(List.PositionOf(0) - track.GetSize(0) / 2 - List.Spacing, 0);
        FillArea.SizeDelta = FillArea.SizeDelta with { X = track.GetScrollSize() };
        modelBindings.Add(track.GetProgressBarModel().Subscribe(Progress.SetBinding));
        JumpToCurrent();
    }
}
