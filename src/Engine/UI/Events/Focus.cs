using System.Numerics;
using Engine.Input;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>Knows the control that keys and pads act on. Arrow keys, the cross and the stick move the focus; Enter,
/// Space and the lower pad button press the control.</summary>
public sealed class Focus(UserInterface ui)
{
    const float FirstRepeat = 0.4f,
        NextRepeat = 0.12f,
        Tilt = 0.5f;

    readonly List<Selectable> controls = [];
    SceneObject? pointedAt;
    SceneObject? outside;
    Vector2 lastDirection;
    float wait;

    /// <summary>False if the last press came from a mouse or finger.</summary>
    bool usesKeys;

    /// <summary>Switched off while the game steers its menus by prompts of its own.</summary>
    public bool Enabled { get; set; } = true;

    /// <summary>Switched off while the game uses up and down on a pad's cross for something else.</summary>
    public bool HearsCrossUpAndDown { get; set; } = true;

    public SceneObject? Selected { get; private set; }

    /// <summary>While set, only the controls below this object get the focus, and they do so even if
    /// <see cref="Enabled"/> is false. Afterwards the focus returns to the control outside that had it, or asked for
    /// it, last.</summary>
    public SceneObject? Scope
    {
        get;
        set
        {
            if (field == null)
                outside = Selected;
            field = value;
            Select(value == null && outside is { IsActiveInStage: true } ? outside : null);
        }
    }

    /// <summary>False while a mouse or finger is in use: then no frame is drawn around the control in focus.</summary>
    public bool IsVisible { get; private set; }

    /// <summary>All controls that are active now.</summary>
    public IReadOnlyList<Selectable> Controls => controls;

    /// <summary>A control that the mouse pressed last has no frame, so a key must not press it again.</summary>
    bool CanPressSelected => Selected != null && (IsVisible || Selected != pointedAt);

    bool Steers => Enabled || Scope != null;

    /// <summary>True while typed characters go into a text field.</summary>
    public bool IsWriting => Selected?.Get<InputField>() is { IsEditing: true };

    /// <summary>The control that has the frame, and that Enter, Space and the lower pad button press.</summary>
    public SceneObject? Framed => IsVisible && Steers && !IsWriting ? Selected : null;

    /// <summary>True if a key or pad button that submits or cancels went down in this frame.</summary>
    internal bool KeyWasPressed => Read(ui.Devices, IsWriting) is { submits: true } or { cancels: true };

    bool IsInScope(SceneObject obj) => Scope == null || obj == Scope || obj.Parent is { } parent && IsInScope(parent);

    bool CanBeReached(Selectable control) =>
        control.IsInteractable && control.Navigation.Mode != NavigationMode.None && IsInScope(control.Object);

    internal void Add(Selectable control) => controls.Add(control);

    internal void Remove(Selectable control)
    {
        controls.Remove(control);
        if (Selected == control.Object)
            Select(null);
    }

    public void Select(SceneObject? obj)
    {
        if (obj == Selected)
            return;
        if (obj != null && !IsInScope(obj))
        {
            outside = obj;
            return;
        }
        var before = Selected;
        Selected = obj;
        if (before is { IsDestroyed: false })
            foreach (var behaviour in before.Behaviours.ToArray())
                if (behaviour is IDeselect handler)
                    handler.OnDeselect();
        if (obj == null || Selected != obj)
            return;
        foreach (var behaviour in obj.Behaviours.ToArray())
            if (behaviour is ISelect handler && behaviour.IsRunning)
                handler.OnSelect();
    }

    internal void PointAt(SceneObject? obj)
    {
        IsVisible = false;
        usesKeys = false;
        Select(obj?.FindAbove<Selectable>() is { IsInteractable: true } control ? control.Object : null);
        pointedAt = Selected;
    }

    /// <summary>True if the key that went down in this frame is for the control in focus: presses it, or is typed into
    /// it.</summary>
    public bool TakesKey
    {
        get
        {
            var writes = IsWriting;
            var (_, submits, cancels) = Read(ui.Devices, writes);
            return writes ? !submits && !cancels : submits && Steers && CanPressSelected;
        }
    }

    internal void Frame(float delta)
    {
        // The services that a single button refers to would keep a whole unloaded scene in memory.
        if (pointedAt is { IsDestroyed: true })
            pointedAt = null;

        var devices = ui.Devices;
        var field = IsWriting;
        var (direction, submits, cancels) = Read(devices, field);
        if (Steers)
            Steer(devices, direction, delta);

        // A field in use gets its keys even while the game steers its menus by prompts of its own.
        var hears = field || Steers && CanPressSelected;
        if (submits && hears && ui.PressGuard.HearsGoingOn)
            Tell<ISubmit>(static handler => handler.OnSubmit());
        if (cancels && hears)
            Tell<ICancel>(static handler => handler.OnCancel());

        usesKeys |= submits || cancels || direction != default;
        if (usesKeys && Steers && Selected == null && First is { } first)
        {
            IsVisible = true;
            Select(first.Object);
        }
    }

    Selectable? First => controls.Find(control => control.HasFirstFocus && CanBeReached(control));

    void Steer(InputDevices devices, Vector2 direction, float delta)
    {
        if (direction == default)
        {
            lastDirection = default;
            wait = 0;
        }
        else if (direction != lastDirection || (wait -= delta) <= 0)
        {
            wait = direction != lastDirection ? FirstRepeat : NextRepeat;
            lastDirection = direction;
            Move(direction);
        }
        if (devices.WasPressed(Key.Tab))
            Step(devices.IsDown(Key.LeftShift) || devices.IsDown(Key.RightShift));
    }

    void Tell<T>(Action<T> call)
        where T : class
    {
        IsVisible = true;
        if (Pointers.HandlerOf<T>(Selected) is not { } obj)
            return;
        for (var i = 0; i < obj.Behaviours.Count; i++)
            if (obj.Behaviours[i] is T handler && obj.Behaviours[i].IsRunning)
                call(handler);
    }

    (Vector2 direction, bool submits, bool cancels) Read(InputDevices devices, bool writes)
    {
        var direction = writes
            ? default
            : new Vector2(Axis(devices, Key.RightArrow, Key.LeftArrow), Axis(devices, Key.UpArrow, Key.DownArrow));
        var south = false;
        var east = false;
        foreach (var pad in devices.Gamepads)
        {
            if (!pad.Connected)
                continue;
            south |= pad.WasPressed(PadButton.South);
            east |= pad.WasPressed(PadButton.East);
            if (direction != default)
                continue;
            var stick = pad.LeftStick;
            if (MathF.Abs(stick.X) > MathF.Abs(stick.Y))
                stick.Y = 0;
            else
                stick.X = 0;
            direction = new Vector2(
                Tilted(stick.X, pad.IsDown(PadButton.DpadRight), pad.IsDown(PadButton.DpadLeft)),
                Tilted(
                    stick.Y,
                    HearsCrossUpAndDown && pad.IsDown(PadButton.DpadUp),
                    HearsCrossUpAndDown && pad.IsDown(PadButton.DpadDown)
                )
            );
        }
        var submits =
            devices.WasPressed(Key.Enter)
            || devices.WasPressed(Key.NumpadEnter)
            || !writes && devices.WasPressed(Key.Space)
            || south;
        var cancels = devices.WasPressed(Key.Escape) || east;
        return (direction, submits, cancels);

        static float Axis(InputDevices devices, Key plus, Key minus) =>
            (devices.IsDown(plus) ? 1 : 0) - (devices.IsDown(minus) ? 1 : 0);
        static float Tilted(float stick, bool plus, bool minus) =>
            stick > Tilt || plus ? 1
            : stick < -Tilt || minus ? -1
            : 0;
    }

    /// <summary>Moves the focus to the next control in a direction.</summary>
    public void Move(Vector2 direction)
    {
        var wasVisible = IsVisible;
        IsVisible = true;
        if (Selected?.Get<Selectable>() is not { IsInteractable: true, Navigation.Mode: not NavigationMode.None } now)
        {
            Select((First ?? Best(null, direction))?.Object);
            return;
        }
        if (!wasVisible)
            now.Refresh();
        for (var i = 0; i < Selected.Behaviours.Count; i++)
            if (Selected.Behaviours[i] is IMove own && own.OnMove(direction))
                return;
        var next = now.Navigation.Mode switch
        {
            NavigationMode.None => null,
            NavigationMode.Explicit => direction.Y > 0 ? now.Navigation.Up
            : direction.Y < 0 ? now.Navigation.Down
            : direction.X < 0 ? now.Navigation.Left
            : now.Navigation.Right,
            _ => Best(now, direction),
        };
        if (next is not { IsInteractable: true })
            return;
        Select(next.Object);
        next.Object.Parent?.FindAbove<ScrollRect>()?.Show(next.Rect);
    }

    /// <summary>Moves the focus to the next control in the order of reading, or to the one before.</summary>
    public void Step(bool backwards)
    {
        IsVisible = true;
        Selectable? best = null;
        var least = float.MaxValue;
        var now = Selected?.Get<Selectable>() is { } selected ? Order(selected) : float.MinValue;
        foreach (var control in controls)
        {
            var after = (Order(control) - now) * (backwards ? -1 : 1);
            if (after > 0 && after < least && CanBeReached(control))
            {
                best = control;
                least = after;
            }
        }
        if (best != null)
            Select(best.Object);

        // Rows come first. Controls that differ a little in height are still in one row.
        static float Order(Selectable control)
        {
            var middle = Middle(control);
            return MathF.Round(-middle.Y / 24) * 10_000 + middle.X;
        }
    }

    static Vector2 Middle(Selectable control) =>
        control.Rect.Canvas?.ToScreen(Vector2.Transform(control.Rect.Rect.Center, control.Rect.Matrix)) ?? default;

    /// <summary>The nearest control in a direction, where one straight ahead counts as nearer. Without a control to
    /// start from, the topmost.</summary>
    Selectable? Best(Selectable? from, Vector2 direction)
    {
        Selectable? best = null;
        var least = float.MaxValue;
        var start = from == null ? default : Middle(from);
        foreach (var control in controls)
        {
            if (control == from || !CanBeReached(control))
                continue;
            var to = Middle(control) - start;
            var ahead = Vector2.Dot(to, direction);
            if (from != null && ahead <= 1)
                continue;
            var cost = from == null ? to.X - to.Y * 4 : ahead + 3 * (to - direction * ahead).Length();
            if (cost < least)
            {
                best = control;
                least = cost;
            }
        }
        return best;
    }
}
