namespace Engine.Input;

/// <summary>Makes sure that every press of a key or button is seen in a frame, however short the press or long the
/// frame. Several presses within a frame are reported in successive frames, with a release between them.</summary>
public struct PressLatch
{
    /// <summary>The greatest number of presses that are kept. After a long stall nobody wants all their presses to be
    /// repeated.</summary>
    const int MaxWaiting = 3;

    int waiting;
    bool isDown;

    /// <summary>Called when the system reports that the button went down.</summary>
    public void Press() => waiting = Math.Min(waiting + 1, MaxWaiting);

    /// <summary>Whether the button is down in the coming frame. Call it once per frame.</summary>
    public bool Next(bool isHeld)
    {
        if (waiting == 0)
            return isDown = isHeld;
        isDown = !isDown;
        if (isDown)
            waiting--;
        return isDown;
    }
}
