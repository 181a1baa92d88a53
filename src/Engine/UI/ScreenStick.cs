using System.Numerics;
using Engine.Hosting;
using Engine.Rendering;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>A stick on the screen. It stands where the finger comes down on its area, and is held by that.</summary>
public sealed class ScreenStick : SceneBehaviour, IPointerTarget
{
    Vector2? middle;

    /// <summary>Points from the middle to the rim, and the share of that which moves nothing.</summary>
    public float Range = 70,
        DeadZone = 0.08f;

    /// <summary>Where it rests, as a share of its area.</summary>
    public Vector2 Rest = new(0.45f, 0.6f);

    /// <summary>Up to 1 long; right and up are positive.</summary>
    public Vector2 Direction { get; private set; }

    public void OnPointerDown(in PointerEvent pointer) => middle = pointer.Position;

    public void OnDrag(in PointerEvent pointer)
    {
        var way = (pointer.Position - middle.GetValueOrDefault()) * new Vector2(1, -1) / Range;
        Direction = way.Length() is var length && length <= DeadZone ? Vector2.Zero : way / Math.Max(1, length);
    }

    public void OnPointerUp(in PointerEvent pointer)
    {
        middle = null;
        Direction = Vector2.Zero;
    }

    protected internal override void OnLateFrame(in FrameTime time)
    {
        if (Object.Get<ScreenArea>() is not { } area)
            return;
        var (from, to) = area.Bounds;
        var at = middle ?? from + (to - from) * Rest;
        var overlay = Stage.Picture.Overlay;
        Disc(at, Range, new Color(1, 1, 1, middle == null ? 0.1f : 0.18f), 3);
        Disc(
            at + Direction * new Vector2(1, -1) * Range,
            Range * 0.45f,
            new Color(1, 1, 1, middle == null ? 0.3f : 0.6f),
            0
        );

        void Disc(Vector2 center, float radius, Color color, float border) =>
            overlay.Box(
                center - new Vector2(radius),
                new Vector2(radius * 2),
                color,
                radius,
                border,
                new Color(1, 1, 1, 0.45f)
            );
    }
}
