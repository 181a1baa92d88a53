using System.Numerics;
using Engine.Input;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>Turns what the mouse or a finger does into events for the objects under it.</summary>
public sealed class Pointers(UserInterface ui)
{
    const float DoubleClickSeconds = 0.3f, DragShare = 0.012f;

    readonly PointerData[] buttons = [new(MouseButton.Left), new(MouseButton.Right), new(MouseButton.Middle)];
    readonly List<PointerHit> hits = [];
    readonly List<Canvas> sorted = [];
    SceneObject? over;
    Vector2 last;

    public PointerData Main => buttons[0];

    /// <summary>Switched off, pointers touch nothing.</summary>
    public bool Enabled { get; set; } = true;

    /// <summary>Whether a pointer is over something, so that the game behind should ignore it.</summary>
    public bool IsOverSomething => over != null;

    /// <summary>All that lies under a point of the screen over all canvases, topmost first.</summary>
    public void HitsAt(Vector2 screen, List<PointerHit> found)
    {
        var asked = new PointerData(MouseButton.Left) { Position = screen };
        Find(asked, found);
    }

    void Find(PointerData pointer, List<PointerHit> found)
    {
        found.Clear();
        if (!Enabled) return;
        sorted.Clear();
        for (var i = 0; i < ui.Canvases.Count; i++)
        {
            var canvas = ui.Canvases[i];
            if (!canvas.IsRoot && !canvas.OverridesSorting) continue;
            // By order, the later one first; what stands in the world lies behind.
            var at = 0;
            while (at < sorted.Count && Rank(canvas) < Rank(sorted[at])) at++;
            sorted.Insert(at, canvas);
        }
        foreach (var canvas in sorted)
        {
            if (canvas.Object.Get<Raycaster>() is { IsRunning: true } own) own.Raycast(pointer, found);
            else Raycaster.Collect(canvas, pointer.Position, found);
            canvas.HitFilter?.Invoke(pointer, found);
        }

        static long Rank(Canvas canvas) => canvas.SortingOrder + (canvas.Root.Mode == CanvasMode.Screen ? 1L << 40 : 0);
    }

    public void Frame(float delta)
    {
        var devices = ui.Devices;
        var position = new Vector2(devices.MousePosition.X, ui.Picture.Screen.Y - devices.MousePosition.Y);
        var moved = position - last;
        last = position;
        foreach (var pointer in buttons) (pointer.Position, pointer.Delta, pointer.Scroll) = (position, moved, devices.Scroll);
        Find(Main, hits);
        var top = hits.Count > 0 ? hits[0].Object : null;
        foreach (var pointer in buttons) pointer.Over = top;
        Hover(top);
        if (moved != default) Send<IPointerMove>(HandlerOf<IPointerMove>(top), static (to, pointer) => to.OnPointerMove(pointer), Main);
        foreach (var pointer in buttons)
        {
            if (devices.WasPressed(pointer.Button)) Press(pointer);
            if (moved != default) Drag(pointer);
            if (!devices.IsDown(pointer.Button) && pointer.PressTime >= 0 && pointer.Pressed != null) Release(pointer);
        }
        if (devices.Scroll != default) Send<IScroll>(HandlerOf<IScroll>(top), static (to, pointer) => to.OnScroll(pointer), Main);
    }

    void Hover(SceneObject? now)
    {
        if (now == over) return;
        for (var at = over; at != null; at = at.Parent)
            if (!IsWithin(now, at)) Send<IPointerExit>(at, static (to, pointer) => to.OnPointerExit(pointer), Main);
        var before = over;
        over = now;
        for (var at = now; at != null; at = at.Parent)
            if (!IsWithin(before, at)) Send<IPointerEnter>(at, static (to, pointer) => to.OnPointerEnter(pointer), Main);
    }

    static bool IsWithin(SceneObject? obj, SceneObject above)
    {
        for (; obj != null; obj = obj.Parent)
            if (obj == above) return true;
        return false;
    }

    void Press(PointerData pointer)
    {
        var top = pointer.Over;
        pointer.ClickCount = ui.Time - pointer.PressTime < DoubleClickSeconds && pointer.ClickOn == HandlerOf<IPointerClick>(top) ? pointer.ClickCount + 1 : 1;
        (pointer.PressTime, pointer.PressPosition, pointer.EligibleForClick, pointer.IsDragging) = (ui.Time, pointer.Position, true, false);
        pointer.Pressed = top;
        pointer.PressCamera = hits.Count > 0 ? hits[0].Canvas.Root.Camera : null;
        pointer.DownOn = HandlerOf<IPointerDown>(top);
        pointer.ClickOn = HandlerOf<IPointerClick>(top);
        pointer.DragOn = HandlerOf<IDrag>(top);
        if (pointer.Button == MouseButton.Left) ui.Focus.PointAt(top);
        Send<IPointerDown>(pointer.DownOn, static (to, pointer) => to.OnPointerDown(pointer), pointer);
        Send<IPotentialDrag>(pointer.DragOn, static (to, pointer) => to.OnPotentialDrag(pointer), pointer);
    }

    void Drag(PointerData pointer)
    {
        if (pointer.Pressed == null || pointer.DragOn == null) return;
        if (!pointer.IsDragging)
        {
            if (Vector2.Distance(pointer.Position, pointer.PressPosition) < ui.Picture.Screen.Y * DragShare) return;
            pointer.IsDragging = true;
            Send<IBeginDrag>(pointer.DragOn, static (to, pointer) => to.OnBeginDrag(pointer), pointer);
            // A finger that pushes a list doesn't press the button that it began on.
            if (pointer.DownOn != pointer.DragOn)
            {
                Send<IPointerUp>(pointer.DownOn, static (to, pointer) => to.OnPointerUp(pointer), pointer);
                (pointer.DownOn, pointer.EligibleForClick) = (null, false);
            }
        }
        Send<IDrag>(pointer.DragOn, static (to, pointer) => to.OnDrag(pointer), pointer);
    }

    void Release(PointerData pointer)
    {
        Send<IPointerUp>(pointer.DownOn, static (to, pointer) => to.OnPointerUp(pointer), pointer);
        if (pointer.EligibleForClick && pointer.ClickOn != null && HandlerOf<IPointerClick>(pointer.Over) == pointer.ClickOn)
            Send<IPointerClick>(pointer.ClickOn, static (to, pointer) => to.OnPointerClick(pointer), pointer);
        if (pointer.IsDragging) Send<IEndDrag>(pointer.DragOn, static (to, pointer) => to.OnEndDrag(pointer), pointer);
        (pointer.Pressed, pointer.DownOn, pointer.DragOn, pointer.IsDragging) = (null, null, null, false);
    }

    /// <summary>Clicks an object, or the nearest above that can be clicked, as if a pointer had done it.</summary>
    public void Click(SceneObject obj) => Send<IPointerClick>(HandlerOf<IPointerClick>(obj), static (to, pointer) => to.OnPointerClick(pointer),
        new PointerData(MouseButton.Left) { Position = last, ClickCount = 1, EligibleForClick = true, Over = obj, Pressed = obj });

    public static SceneObject? HandlerOf<T>(SceneObject? obj) where T : class
    {
        for (; obj != null; obj = obj.Parent)
            for (var i = 0; i < obj.Behaviours.Count; i++)
                if (obj.Behaviours[i] is T && obj.Behaviours[i].IsRunning) return obj;
        return null;
    }

    static void Send<T>(SceneObject? obj, Action<T, PointerData> call, PointerData pointer) where T : class
    {
        if (obj == null || obj.IsDestroyed) return;
        for (var i = 0; i < obj.Behaviours.Count; i++)
            if (obj.Behaviours[i] is T handler && obj.Behaviours[i].IsRunning) call(handler, pointer);
    }
}
