namespace Pexa.Meta.Presenters.Common;

/// <summary>Shows an object below the last row of a list, if the list is short enough to leave room for it.</summary>
public sealed class SpareRoom : SceneBehaviour
{
    public RecyclingList List { get; set; } = null!;
    public RectTransform Filler { get; set; } = null!;

    protected override void OnLateFrame(in FrameTime time)
    {
        var freeHeight = List.ViewportLength - List.Scroll.Content.Size.Y;
        Filler.Object.Active = freeHeight >= Filler.Size.Y;
    }
}
