namespace Pexa.Meta.Presenters.Common;

/// <summary>
/// Converts the positions of its children into anchors, so that the children spread out with the container, and back.
/// </summary>
public sealed class UIContainerItemsAnchorsBaker : SceneBehaviour
{
    static readonly Vector2 Middle = new(0.5f);

    public RectTransform RectTransform { get; set; } = null!;
    public RectTransform[] ChildRects { get; set; } = [];

    public void GetAllChildRects() =>
        ChildRects = [.. Object.Children.Select(child => child.Get<RectTransform>()).OfType<RectTransform>()];

    public void BakeItemsAnchores()
    {
        foreach (var child in ChildRects)
        {
            child.AnchorMin = child.AnchorMax = child.LocalPosition / RectTransform.Size + Middle;
            child.AnchoredPosition = Vector2.Zero;
        }
    }

    public void SetDefaultAnchores()
    {
        foreach (var child in ChildRects)
        {
            child.AnchoredPosition = (child.AnchorMin - Middle) * RectTransform.Size;
            child.AnchorMin = child.AnchorMax = Middle;
        }
    }
}
