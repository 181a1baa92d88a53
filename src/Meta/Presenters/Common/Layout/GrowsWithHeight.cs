namespace Pexa.Meta.Presenters.Common;

/// <summary>Scales a band that fills the width, so that it isn't lost on a screen that is taller than it was drawn for.</summary>
public sealed class GrowsWithHeight : SceneBehaviour
{
    Vector2 _room;
    float? _margins;

    /// <summary>The height that it was drawn for.</summary>
    public float DrawnFor { get; set; } = 720;
    public float MaxScale { get; set; } = 1.25f;

    protected override void OnEnabled() => Fit();

    protected override void OnLateFrame(in FrameTime time) => Fit();

    void Fit()
    {
        var room = Object.Parent?.Get<RectTransform>()?.Size ?? default;
        if (room == _room || room.Y <= 0)
            return;
        _room = room;
        var scale = Math.Clamp(room.Y / DrawnFor, 1, MaxScale);
        var rect = Object.Get<RectTransform>()!;
        rect.Scale = new Vector3(scale);
        _margins ??= rect.SizeDelta.X;
        rect.SizeDelta = rect.SizeDelta with { X = (room.X + _margins.Value) / scale - room.X };
    }
}
