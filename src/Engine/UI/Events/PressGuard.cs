using System.Numerics;

namespace Engine.UI;

/// <summary>When a window opens or closes, drops presses that were meant for the screen before. The guard lasts nearly
/// half a second, and longer while the player keeps pressing. So players who hammer a key press nothing that they have
/// not seen.</summary>
public sealed class PressGuard(UserInterface ui)
{
    /// <summary>Nobody sees, understands and answers a new window within this time.</summary>
    const float GuardSeconds = 0.4f;

    /// <summary>Presses that follow each other faster than this belong to one burst.</summary>
    const float BurstSeconds = 0.35f;

    /// <summary>A share of the screen's height. A click that lies farther than this from the last one was
    /// aimed.</summary>
    const float SamePositionDistance = 0.06f;

    float end = float.MinValue;
    bool isNew;
    Vector2 lastClick;

    /// <summary>Whether the keys that confirm are heard: Space, Enter and the lower button of a pad.</summary>
    public bool HearsGoingOn => ui.Time >= end;

    public bool HearsOtherKeys => !isNew || HearsGoingOn;

    public bool HearsClickAt(Vector2 position) =>
        HearsOtherKeys
        && (HearsGoingOn || Vector2.Distance(position, lastClick) > ui.Picture.Screen.Y * SamePositionDistance);

    /// <summary>Something new lies on the screen. At first it hears no key and no click.</summary>
    public void OnAppeared()
    {
        isNew = true;
        end = ui.Time + GuardSeconds;
    }

    /// <summary>A window closed, and what lay behind it is back. At first that hears no confirming key, and no click
    /// near the last one.</summary>
    public void OnGone()
    {
        isNew = false;
        end = ui.Time + GuardSeconds;
    }

    /// <summary>Prolongs the guard while the player keeps pressing. Runs before any control gets the presses of the
    /// frame.</summary>
    internal void Frame()
    {
        if (!HearsGoingOn && (ui.Devices.PointerWasPressed || ui.Focus.KeyWasPressed))
            end = MathF.Max(end, ui.Time + BurstSeconds);
    }

    /// <summary>Tells whether a press will be a click. Whoever aims a click has seen the screen, so that ends the
    /// guard.</summary>
    internal bool TakeClick(Vector2 position)
    {
        var isHeard = HearsClickAt(position);
        lastClick = position;
        if (isHeard)
            end = MathF.Min(end, ui.Time);
        return isHeard;
    }
}
