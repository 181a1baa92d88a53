using System.Numerics;

namespace Engine.UI;

/// <summary>Keeps presses that were meant for what has just left the screen away from what has just come. It is up for nearly half a
/// second, and then until the player pauses. So whoever hammers a key presses nothing that they have not seen.</summary>
public sealed class PressGuard(UserInterface ui)
{
    /// <summary>Nobody sees, understands and answers a window sooner.</summary>
    const float Length = 0.4f;

    /// <summary>Presses that follow each other faster belong to one burst.</summary>
    const float Pause = 0.35f;

    /// <summary>A share of the screen's height. A click that lies farther from the last one was aimed.</summary>
    const float SamePlace = 0.06f;

    float end = float.MinValue;
    bool isNew;
    Vector2 lastClick;

    /// <summary>Whether the keys that go on are heard: Space, Enter and the lower button of a pad.</summary>
    public bool HearsGoingOn => ui.Time >= end;

    public bool HearsOtherKeys => !isNew || HearsGoingOn;

    public bool HearsClickAt(Vector2 place) =>
        HearsOtherKeys && (HearsGoingOn || Vector2.Distance(place, lastClick) > ui.Picture.Screen.Y * SamePlace);

    /// <summary>Something new lies on the screen, which hears nothing at first.</summary>
    public void OnAppeared()
    {
        isNew = true;
        end = ui.Time + Length;
    }

    /// <summary>What lay behind is back. It doesn't hear what goes on like the last press.</summary>
    public void OnGone()
    {
        isNew = false;
        end = ui.Time + Length;
    }

    /// <summary>Before any control hears the presses of this frame.</summary>
    internal void Frame()
    {
        if (!HearsGoingOn && (ui.Devices.PointerWasPressed || ui.Focus.KeyWasPressed))
            end = MathF.Max(end, ui.Time + Pause);
    }

    /// <summary>Tells whether a press will be a click. Who has aimed one knows the screen, so that ends the guard.</summary>
    internal bool TakeClick(Vector2 place)
    {
        var isHeard = HearsClickAt(place);
        lastClick = place;
        if (isHeard)
            end = MathF.Min(end, ui.Time);
        return isHeard;
    }
}
