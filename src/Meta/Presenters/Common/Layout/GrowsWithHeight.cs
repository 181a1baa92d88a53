namespace Pexa.Meta.Presenters.Common;

/// <summary>
/// Scales an object that fills the width of its parent, so that it doesn't look lost if the parent is taller than it
/// was designed for.
/// </summary>
public sealed class GrowsWithHeight : SceneBehaviour
{
    Vector2 _parentSize;
    float? _margins;

    /// <summary>Height of the parent for which the object was designed.</summary>
    public float DrawnFor { get; set; } = 720;
    public float MaxScale { get; set; } = 1.25f;

    protected override void OnEnabled() => Fit();

    protected override void OnLateFrame(in FrameTime time) => Fit();

    void Fit()
    {
        var parentSize = Object.Parent?.Get<RectTransform>()?.Size ?? default;
        if (parentSize == _parentSize || parentSize.Y <= 0)
            return;
        _parentSize = parentSize;
        var scale = Math.Clamp(parentSize.Y / DrawnFor, 1, MaxScale);
        var rect = Object.Get<RectTransform>()!;
        rect.Scale = new Vector3(scale);
        _margins ??= rect.SizeDelta.X;
        rect.SizeDelta = rect.SizeDelta with { X = (parentSize.X + _margins.Value) / scale - parentSize.X };
    }
}
