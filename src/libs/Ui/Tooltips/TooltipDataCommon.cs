namespace Kestro.UI.Base;

/// <summary>Side of the parent on which a tooltip is shown. Horizontal and Vertical choose the side that has enough
/// space.</summary>
public enum TooltipAlignment
{
    Left,
    Right,
    Top,
    Bottom,
    Horizontal,
    Vertical,
}

public class TooltipDataCommon
{
    /// <summary>Canvas points in one unit of the distances of tooltips.</summary>
    public const float Unit = 36;

    public TooltipAlignment tooltipAlignment;

    /// <summary>Object that the tooltip points at.</summary>
    public SceneObject? parent;

    /// <summary>Distance to the parent, in units.</summary>
    public float offset = 0.5f;
    public Color? color;
    public bool showArrow = true;

    public bool AutoClose { get; set; } = true;
}

public interface ITooltipTriggerListener<T>
    where T : TooltipDataCommon
{
    void TriggerActivated(T data, TooltipTriggerCommon<T> trigger);
    void TriggerDisabled(TooltipTriggerCommon<T> trigger);
}

public interface ITooltipPresenterFactory<T>
    where T : TooltipDataCommon
{
    TooltipPresenterCommon<T> Create(T data);
}
