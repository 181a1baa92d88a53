using System.Numerics;

namespace Engine.UI;

/// <summary>When a window opens or closes, drops presses that were meant for the screen before. The guard lasts nearly
/// half a second, and longer while the player keeps pressing. So players who hammer a key press nothing that they have
/// not seen.</summary>
public sealed class PressGuard(UserInterface ui)
{
    /// <summary>Input this soon after a window opened or closed was meant for what was there before.</summary>
    const float GuardSeconds = 0.4f;

    /// <summary>Presses that follow each other faster than this belong to one burst.</summary>
    const float BurstSeconds = 0.35f;

    /// <summary>A share of the screen's height. A click that lies farther than this from the last one was
    /// aimed.</summary>
    const float SamePositionDistance = 0.06f;

    float end = float.MinValue;
    bool isNew;
    Vector2 lastClick;

    /// <summary>Whether the confirming keys work: Space, Enter and the lower button of a gamepad.</summary>
    public bool HearsGoingOn => ui.Time >= end;

    public bool HearsOtherKeys => !isNew || HearsGoingOn;

    public bool HearsClickAt(Vector2 position) =>
        HearsOtherKeys
        && (HearsGoingOn || Vector2.Distance(position, lastClick) > ui.Picture.Screen.Y * SamePositionDistance);

    /// <summary>Call this when a window opens. For a moment, all keys and clicks are ignored.</summary>
    public void OnAppeared()
    {
        isNew = true;
        end = ui.Time + GuardSeconds;
    }

    /// <summary>Call this when a window closes, or when a page takes the place of another. For a moment, confirming
    /// keys are ignored, and so are clicks near the last one.</summary>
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
