namespace Kestro.UI.Base;

/// <summary>The side of its parent on which a tooltip stands; the last two take whichever fits.</summary>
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
    /// <summary>Points of the canvas in one of the units in which tooltips measure their distances.</summary>
    public const float Unit = 36;

    public TooltipAlignment tooltipAlignment;

    /// <summary>What it points at.</summary>
    public SceneObject? parent;

    /// <summary>The gap to the parent, in units.</summary>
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
