using System.Runtime.InteropServices;
using Engine.Input;

namespace Engine.Desktop.Devices;

/// <summary>Finds mouse presses that still wait in the system's queue. The window library only knows which buttons are
/// down after it has read the whole queue, so it would miss a click that begins and ends within one frame.</summary>
static unsafe class MousePresses
{
    static readonly uint?[] MacCounts = new uint?[2];

    /// <summary>Reports the waiting presses to the latches. Call it before the window library reads the queue. Nothing
    /// is taken out of it.</summary>
    public static void Peek(Span<PressLatch> buttons)
    {
        if (OperatingSystem.IsLinux())
            PeekX11(buttons);
        else if (OperatingSystem.IsWindows())
            PeekWindows(buttons);
        else if (OperatingSystem.IsMacOS())
            PeekMac(buttons);
    }

    static void PeekX11(Span<PressLatch> buttons)
    {
        var display = CurrentDisplay();
        if (display == 0)
            return;
        var unused = stackalloc long[24];
        fixed (PressLatch* latches = buttons)
            _ = CheckIfEvent(display, unused, &NoteX11Event, latches);
    }

    /// <summary>Called by the system for each waiting event. It always answers that the event is not wanted, so that it
    /// stays in the queue.</summary>
    [UnmanagedCallersOnly]
    static int NoteX11Event(nint display, int* waiting, PressLatch* latches)
    {
        const int buttonPress = 4;
        const int buttonField = 21;
        if (waiting[0] != buttonPress)
            return 0;
        MouseButton? button = waiting[buttonField] switch
        {
            1 => MouseButton.Left,
            2 => MouseButton.Middle,
            3 => MouseButton.Right,
            _ => null,
        };
        if (button != null)
            latches[(int)button].Press();
        return 0;
    }

    static void PeekWindows(Span<PressLatch> buttons)
    {
        // The "button down" messages, in the order of MouseButton.
        ReadOnlySpan<uint> messages = [0x201, 0x204, 0x207];
        var unused = stackalloc long[8];
        for (var i = 0; i < messages.Length; i++)
            if (PeekMessage(unused, 0, messages[i], messages[i], 0) != 0)
                buttons[i].Press();
    }

    /// <summary>On this system only the number of presses in all programs is known, so they count while our window is
    /// focused and the mouse is over it.</summary>
    static void PeekMac(Span<PressLatch> buttons)
    {
        ReadOnlySpan<uint> downEvents = [1, 3];
        var isOurs = Raylib_cs.Raylib.IsWindowFocused() && Raylib_cs.Raylib.IsCursorOnScreen();
        for (var i = 0; i < downEvents.Length; i++)
        {
            var count = CountEvents(0, downEvents[i]);
            if (isOurs && count > MacCounts[i])
                buttons[i].Press();
            MacCounts[i] = count;
        }
    }

    [DllImport("libGL.so.1", EntryPoint = "glXGetCurrentDisplay")]
    static extern nint CurrentDisplay();

    [DllImport("libX11.so.6", EntryPoint = "XCheckIfEvent")]
    static extern int CheckIfEvent(
        nint display,
        long* found,
        delegate* unmanaged<nint, int*, PressLatch*, int> wants,
        PressLatch* state
    );

    [DllImport("user32.dll", EntryPoint = "PeekMessageW")]
    static extern int PeekMessage(long* message, nint window, uint first, uint last, uint remove);

    [DllImport(
        "/System/Library/Frameworks/CoreGraphics.framework/CoreGraphics",
        EntryPoint = "CGEventSourceCounterForEventType"
    )]
    static extern uint CountEvents(int source, uint eventType);
}
