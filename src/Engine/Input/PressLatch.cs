namespace Engine.Input;

/// <summary>Keeps every press of one key or button until a frame has seen it, however short the press and however long the
/// frame. Presses that came in one frame are handed out one after the other, with a release between them.</summary>
public struct PressLatch
{
    /// <summary>After a long stall nobody wants all that he hammered to be played back.</summary>
    const int MaxWaiting = 3;

    int waiting;
    bool isDown;

    /// <summary>The system reported that it went down.</summary>
    public void Press() => waiting = Math.Min(waiting + 1, MaxWaiting);

    /// <summary>Whether the coming frame sees it down. Call once a frame.</summary>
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
