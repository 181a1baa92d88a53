using System.Numerics;
using Engine.Hosting;
using Engine.Rendering;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>A value that swings to its goal and a little beyond.</summary>
public struct Spring(float value)
{
    public float Value = value,
        Speed;

    /// <summary>Moves the value on by <paramref name="delta"/> seconds; returns whether it still moves.</summary>
    public bool Advance(float goal, float delta, float stiffness = 420, float damping = 17)
    {
        if (MathF.Abs(goal - Value) < 0.0005f && MathF.Abs(Speed) < 0.005f)
        {
            var moved = Value != goal;
            Value = goal;
            Speed = 0;
            return moved;
        }
        for (var left = MathF.Min(delta, 0.1f); left > 0; left -= 0.008f)
        {
            var step = MathF.Min(left, 0.008f);
            Speed += ((goal - Value) * stiffness - Speed * damping) * step;
            Value += Speed * step;
        }
        return true;
    }
}

/// <summary>Animates a control: it swells under the pointer, is squashed when pressed, springs back, and turns grey
/// when it is disabled. A ring shows that keys and pads have the focus on it.</summary>
public sealed class Bounce : SceneBehaviour, IControlLook
{
    ControlState state;
    Spring size = new(1),
        squash,
        sink;
    bool isGrey;
    Vector2? rest;

    public float Highlighted { get; set; } = 1.05f;
    public float Pressed { get; set; } = 0.95f;

    /// <summary>Shown around the control while it has the focus.</summary>
    public SceneObject? Ring { get; set; }

    /// <summary>The content that moves down with the front of a thick <see cref="Box"/>.</summary>
    public RectTransform? Content { get; set; }

    /// <summary>Makes the control wobble as it does after a press.</summary>
    public void Kick() => squash.Speed -= 2.2f;

    public void Show(ControlState state)
    {
        // A release kicks, so that even a short tap is seen.
        if (this.state == ControlState.Pressed && state != ControlState.Pressed)
            Kick();
        this.state = state;
        if (Ring != null)
            Ring.Active = state == ControlState.Focused;
        SetGrey(state == ControlState.Disabled);
    }

    void SetGrey(bool grey)
    {
        if (isGrey == grey)
            return;
        isGrey = grey;
        var graphics = new List<Graphic>();
        Object.FindAll(graphics);
        foreach (var graphic in graphics)
            graphic.IsGrey = grey;
    }

    protected internal override void OnFrame(in FrameTime time)
    {
        var down = state == ControlState.Pressed;
        var moves = size.Advance(
            down ? Pressed
                : state is ControlState.Highlighted or ControlState.Focused ? Highlighted
                : 1,
            time.UnscaledDelta
        );
        moves |= squash.Advance(down ? 0.04f : 0, time.UnscaledDelta, 520, 13);
        var sinks = sink.Advance(down ? 1 : 0, time.UnscaledDelta, 900, 38);
        if (moves)
            Object.Get<RectTransform>()!.Scale = new Vector3(size.Value + squash.Value, size.Value - squash.Value, 1);
        if (!sinks || Object.Get<Box>() is not { Depth: > 0 } box)
            return;
        box.Sink = Math.Clamp(sink.Value, 0, 1);
        if (Content == null)
            return;
        rest ??= Content.AnchoredPosition;
        Content.AnchoredPosition = rest.Value - new Vector2(0, box.Depth * box.Sink);
    }
}
