/*
 * Polls the mouse buttons and the fingers once per frame and sends the changes to behaviours as
 * calls of the pointer interfaces. For each pointer the order is fixed: move it, find the hits
 * under it, send hover events, then press, drag and release. The steps share the list of hits, so
 * those of one pointer must be used before the next search replaces them. What a press began on
 * stays in the PointerData, so drag and release reach the same objects even when the pointer has
 * left them.
 */
using System.Numerics;
using Engine.Input;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>Turns what the mouse or a finger does into events for the objects under it.</summary>
public sealed class Pointers(UserInterface ui)
{
    /// <summary>
    /// The first is measured from press to press, the second is a share of the screen's height: at
    /// 1080 pixels a drag starts after about 13.
    /// </summary>
    const float DoubleClickSeconds = 0.3f,
        DragShare = 0.012f;

    /// <summary>
    /// Left must stay first, because Main takes index 0 and does the hovering for all three
    /// buttons.
    /// </summary>
    readonly PointerData[] buttons = [new(MouseButton.Left), new(MouseButton.Right), new(MouseButton.Middle)];
    readonly PointerData[] fingers =
    [
        .. Enumerable.Range(0, InputDevices.MaxFingers).Select(i => new PointerData(MouseButton.Left, i)),
    ];
    /// <summary>
    /// Hits of the pointer being handled, topmost first. Hover and Press read the first entry, so
    /// Find or Clear has to run before them.
    /// </summary>
    readonly List<PointerHit> hits = [];
    readonly List<Canvas> sorted = [];

    public PointerData Main => buttons[0];

    /// <summary>While false, pointers hit nothing.</summary>
    public bool Enabled { get; set; } = true;

    /// <summary>Finds everything under a point of the screen, on all canvases, topmost first.</summary>
    public void HitsAt(Vector2 screen, List<PointerHit> found)
    {
        // A pointer made for this search alone leaves the hover and press state of the real ones
        // untouched.
        var pointer = new PointerData(MouseButton.Left) { Position = screen };
        Find(pointer, found);
    }

    void Find(PointerData pointer, List<PointerHit> found)
    {
        // Cleared even while disabled, so that Hover sees an empty list and sends the exits that
        // are due.
        found.Clear();
        if (!Enabled)
            return;
        sorted.Clear();
        for (var i = 0; i < ui.Canvases.Count; i++)
        {
            var canvas = ui.Canvases[i];
            // A nested canvas that keeps its parent's order is searched along with that parent;
            // listing it here would report its hits twice.
            if (!canvas.IsRoot && !canvas.OverridesSorting)
                continue;
            // Canvases with a higher order come first; of equal ones, the later. Those in the world lie behind the
            // screen's.
            var index = 0;
            while (index < sorted.Count && Rank(canvas) < Rank(sorted[index]))
                index++;
            sorted.Insert(index, canvas);
        }
        foreach (var canvas in sorted)
        {
            if (canvas.Object.Get<Raycaster>() is { IsRunning: true } own)
                own.Raycast(pointer, found);
            else
                Raycaster.Collect(canvas, pointer.Position, found);
            // The filter gets the hits of the canvases above as well, not just those of this one.
            canvas.HitFilter?.Invoke(pointer, found);
        }

        // 1L << 40 is about 1.1 trillion, more than a 32-bit order can make up for, so a screen
        // canvas of order -5 still precedes a world canvas of order 1000.
        static long Rank(Canvas canvas) => canvas.SortingOrder + (canvas.Root.Mode == CanvasMode.Screen ? 1L << 40 : 0);
    }

    public void Frame()
    {
        FollowMouse(ui.Devices);
        for (var i = 0; i < fingers.Length; i++)
            Follow(fingers[i], ui.Devices.Fingers[i]);
    }

    void FollowMouse(InputDevices devices)
    {
        foreach (var pointer in buttons)
        {
            MoveTo(pointer, devices.MousePosition);
            pointer.Scroll = devices.Scroll;
        }
        // A captured mouse is hidden, and points at nothing.
        if (devices.CapturesMouse)
            hits.Clear();
        else
            Find(Main, hits);
        // The buttons share one position, so hovering once for Main is enough; otherwise each
        // enter and exit would be sent three times.
        var top = Hover(Main);
        foreach (var pointer in buttons)
        {
            pointer.Over = top;
            Act(pointer, devices.WasPressed(pointer.Button), devices.IsDown(pointer.Button));
        }
        if (devices.Scroll != default)
            Send<IScroll>(HandlerOf<IScroll>(top), static (to, pointer) => to.OnScroll(pointer), Main);
    }

    void Follow(PointerData pointer, Finger finger)
    {
        // Raycasters get a finger for one more frame after it was lifted, just as they get a mouse button that is up.
        if (pointer.JustLifted)
            Find(pointer, hits);
        // Must be worked out before Act, which resets IsDown on release.
        pointer.JustLifted = pointer.IsDown && !finger.IsDown;
        if (!finger.IsDown && !pointer.IsDown)
            return;
        MoveTo(pointer, finger.Position);
        // A new touch would otherwise seem to have jumped from where the last one ended, and would
        // send a move event.
        if (!pointer.IsDown)
            pointer.Delta = default;
        Find(pointer, hits);
        Hover(pointer);
        Act(pointer, !pointer.IsDown, finger.IsDown);
        if (finger.IsDown)
            return;
        // A lifted finger is over nothing, so a second Hover sends the exits. It has to follow
        // Act, since Release compares Over with the object of the press.
        hits.Clear();
        Hover(pointer);
    }

    void MoveTo(PointerData pointer, Vector2 fromTop)
    {
        // Devices count y from the top, the interface from the bottom: on a screen 1080 high, 100
        // becomes 980.
        var position = new Vector2(fromTop.X, ui.Picture.Screen.Y - fromTop.Y);
        pointer.Delta = position - pointer.Position;
        pointer.Position = position;
    }

    void Act(PointerData pointer, bool wasPressed, bool isDown)
    {
        // Press comes before release, so a tap that starts and ends within one frame still gives
        // down, up and click.
        if (wasPressed)
            Press(pointer);
        if (pointer.Delta != default)
            Drag(pointer);
        if (pointer.IsDown && !isDown)
            Release(pointer);
    }

    /// <summary>Sends exit, enter and move events for the hits just found; returns the topmost object.</summary>
    SceneObject? Hover(PointerData pointer)
    {
        var before = pointer.Hovered;
        var now = hits.Count > 0 ? hits[0].Object : null;
        pointer.Hovered = pointer.Over = now;
        // Only the part of the tree that changes gets events. Going from button A to button B in
        // one panel sends exit to A and enter to B; the panel, which holds both, gets neither.
        for (var current = before; current != null && !IsWithin(now, current); current = current.Parent)
            Send<IPointerExit>(current, static (to, pointer) => to.OnPointerExit(pointer), pointer);
        for (var current = now; current != null && !IsWithin(before, current); current = current.Parent)
            Send<IPointerEnter>(current, static (to, pointer) => to.OnPointerEnter(pointer), pointer);
        if (pointer.Delta != default)
            Send<IPointerMove>(
                HandlerOf<IPointerMove>(now),
                static (to, pointer) => to.OnPointerMove(pointer),
                pointer
            );
        return now;
    }

    static bool IsWithin(SceneObject? obj, SceneObject above)
    {
        for (; obj != null; obj = obj.Parent)
            if (obj == above)
                return true;
        return false;
    }

    void Press(PointerData pointer)
    {
        var top = pointer.Over;
        // Compares with the previous press, so it must run before PressTime and ClickOn are
        // overwritten. Presses on one object at 1.0, 1.2 and 1.4 seconds count 1, 2, 3.
        pointer.ClickCount =
            ui.Time - pointer.PressTime < DoubleClickSeconds && pointer.ClickOn == HandlerOf<IPointerClick>(top)
                ? pointer.ClickCount + 1
                : 1;
        pointer.PressTime = ui.Time;
        pointer.PressPosition = pointer.Position;
        // Set before the down event, so that a handler can still turn the click off.
        pointer.EligibleForClick = ui.PressGuard.TakeClick(pointer.Position);
        pointer.IsDragging = false;
        pointer.Pressed = top;
        pointer.IsDown = true;
        pointer.PressCamera = hits.Count > 0 ? hits[0].Canvas.Root.Camera : null;
        pointer.DownOn = HandlerOf<IPointerDown>(top);
        pointer.ClickOn = HandlerOf<IPointerClick>(top);
        pointer.DragOn = HandlerOf<IDrag>(top);
        if (pointer.Button == MouseButton.Left)
            ui.Focus.PointAt(top);
        Send<IPointerDown>(pointer.DownOn, static (to, pointer) => to.OnPointerDown(pointer), pointer);
        Send<IPotentialDrag>(pointer.DragOn, static (to, pointer) => to.OnPotentialDrag(pointer), pointer);
    }

    void Drag(PointerData pointer)
    {
        if (pointer.Pressed == null || pointer.DragOn == null)
            return;
        if (!pointer.IsDragging)
        {
            if (Vector2.Distance(pointer.Position, pointer.PressPosition) < ui.Picture.Screen.Y * DragShare)
                return;
            pointer.IsDragging = true;
            Send<IBeginDrag>(pointer.DragOn, static (to, pointer) => to.OnBeginDrag(pointer), pointer);
            // A finger that pushes a list doesn't press the button that it began on.
            if (pointer.DownOn != pointer.DragOn)
            {
                // With a button inside a list, DownOn is the button and DragOn the list: the
                // button gets its up event now and no click later. A control that handles both
                // itself stays pressed.
                Send<IPointerUp>(pointer.DownOn, static (to, pointer) => to.OnPointerUp(pointer), pointer);
                pointer.DownOn = null;
                pointer.EligibleForClick = false;
            }
        }
        Send<IDrag>(pointer.DragOn, static (to, pointer) => to.OnDrag(pointer), pointer);
    }

    void Release(PointerData pointer)
    {
        // Handlers of up and click still see Pressed and IsDragging, as the state is reset last.
        // ClickOn is kept, because the next press needs it to count double clicks.
        Send<IPointerUp>(pointer.DownOn, static (to, pointer) => to.OnPointerUp(pointer), pointer);
        if (
            pointer.EligibleForClick
            && pointer.ClickOn != null
            && HandlerOf<IPointerClick>(pointer.Over) == pointer.ClickOn
        )
            Send<IPointerClick>(pointer.ClickOn, static (to, pointer) => to.OnPointerClick(pointer), pointer);
        if (pointer.IsDragging)
            Send<IEndDrag>(pointer.DragOn, static (to, pointer) => to.OnEndDrag(pointer), pointer);
        pointer.Pressed = null;
        pointer.DownOn = null;
        pointer.DragOn = null;
        pointer.IsDown = pointer.IsDragging = pointer.EligibleForClick = false;
    }

    /// <summary>Clicks an object, or the nearest above that can be clicked, as if a pointer had done it.</summary>
    public void Click(SceneObject obj) =>
        Send<IPointerClick>(
            HandlerOf<IPointerClick>(obj),
            static (to, pointer) => to.OnPointerClick(pointer),
            new PointerData(MouseButton.Left)
            {
                Position = Main.Position,
                ClickCount = 1,
                EligibleForClick = true,
                Over = obj,
                Pressed = obj,
            }
        );

    public static SceneObject? HandlerOf<T>(SceneObject? obj)
        where T : class
    {
        // Starts with the object itself, and passes over behaviours that aren't running.
        for (; obj != null; obj = obj.Parent)
        for (var i = 0; i < obj.Behaviours.Count; i++)
            if (obj.Behaviours[i] is T && obj.Behaviours[i].IsRunning)
                return obj;
        return null;
    }

    static void Send<T>(SceneObject? obj, Action<T, PointerData> call, PointerData pointer)
        where T : class
    {
        // A target stored at the press may have been destroyed before the drag or release arrives.
        if (obj == null || obj.IsDestroyed)
            return;
        // Calls each running behaviour of the object that implements T, not just the first. Count
        // is read anew each turn, as a handler may change the list.
        for (var i = 0; i < obj.Behaviours.Count; i++)
            if (obj.Behaviours[i] is T handler && obj.Behaviours[i].IsRunning)
                call(handler, pointer);
    }
}
