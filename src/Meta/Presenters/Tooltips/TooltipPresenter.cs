/*
 * Gives tooltips their shared behaviour and defines two of them, one for descriptions and one for
 * the rewards of a quest milestone. The base class calls the overridden steps: InitComponents
 * passes the typed data to InitComponent, SetTooltipPosition places the tooltip, and InitAnimation
 * lets it pop up. A new kind of tooltip only has to supply InitComponent.
 */
using Kestro.Utils;

namespace Pexa.Meta.Presenters.Common;

public abstract class BaseTooltipPresenter : TooltipPresenterCommon<TooltipData>
{
    /// <summary>Whether a click at this position closes the tooltip. A click inside keeps it open.</summary>
    public virtual bool AllowedToClose(Vector2 clickPosition) => !Rect.ContainsScreen(clickPosition);
}

public abstract class TooltipPresenter<T> : BaseTooltipPresenter
    where T : TooltipData
{
    const float PopSeconds = 0.25f;

    protected TooltipPresenter() => EdgeOffset = new Vector2(52);

    /// <summary>
    /// Whether the tooltip is measured as it is. Otherwise it is turned upright for that, and tilted again
    /// afterwards.
    /// </summary>
    public bool SkipAngleProcess { get; set; }

    public override void Close(Action? callback)
    {
        // Runs while the object still exists; it is destroyed right afterwards, without an
        // animation.
        callback.InvokeSafe();
        Object.Destroy();
    }

    protected abstract void InitComponent(T tooltipData);

    /// <summary>
    /// The cast throws for data of another type, so a presenter must be created for the data type
    /// it declares.
    /// </summary>
    protected override void InitComponents() => InitComponent((T)Data);

    protected override void InitAnimation()
    {
        Rect.Scale = new Vector3(0.9f);
        // Unscaled lets the tooltip pop up even while game time is slowed or stopped.
        Rect.ScaleTo(1, PopSeconds).Eased(Ease.OutBack).Unscaled();
    }

    protected override void SetTooltipPosition()
    {
        var angle = Rect.Rotation;
        if (!SkipAngleProcess)
            Rect.Tilt(0);
        // The size has to fit the new content before the base class places the tooltip by it.
        LayoutPass.Rebuild(Rect);
        base.SetTooltipPosition();
        // Added to the position that the base class has set, so it must come after that call. With
        // Side at Top and a TopOffset of (0, 12, 0), Y grows by 12. Without an AlignmentOffset, or
        // with another side, nothing is added.
        var offset = Side switch
        {
            TooltipAlignment.Left => Data.AlignmentOffset?.LeftOffset,
            TooltipAlignment.Right => Data.AlignmentOffset?.RightOffset,
            TooltipAlignment.Top => Data.AlignmentOffset?.TopOffset,
            TooltipAlignment.Bottom => Data.AlignmentOffset?.BottomOffset,
            _ => null,
        };
        Rect.AnchoredPosition += offset?.AsVector2() ?? default;
        Rect.Rotation = angle;
    }
}

public sealed class DescriptionTooltipPresenter : TooltipPresenter<DescriptionTooltipData>
{
    public LabelControl? Header { get; set; }
    public LabelControl? Body { get; set; }

    [States(typeof(DescriptionTooltipSizeType))]
    public StateSwitcher? Switcher { get; set; }

    /// <summary>
    /// Header, text and size switcher are optional in a template, and a missing one is skipped.
    /// </summary>
    protected override void InitComponent(DescriptionTooltipData data)
    {
        Header?.SetBindingAndSetActive(data.HeaderLabelModel);
        Body?.SetBindingAndSetActive(data.TextLabelModel);
        Switcher?.SwitchState(data.SizeType);
    }
}

public sealed class QuestMilestoneRewardTooltip : TooltipPresenter<QuestMilestoneTooltipData>
{
    public CommonCollectionControl Rewards { get; set; } = null!;
    public LabelControl Header { get; set; } = null!;

    protected override void InitComponent(QuestMilestoneTooltipData data)
    {
        Rewards.SetBinding(data.Collection);
        Header.SetBinding(data.Header);
        HideArrowWithWrongDirection = false;
    }
}
