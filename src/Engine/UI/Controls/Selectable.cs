using Engine.Scenes;

namespace Engine.UI;

public enum ControlState
{
    Normal,
    Highlighted,
    Pressed,
    Focused,
    Disabled,
}

public enum NavigationMode
{
    Automatic,
    None,
    Explicit,
}

/// <summary>Which controls the focus goes to from this one. It is a value, so that it can be kept and put
/// back.</summary>
public record struct Navigation(
    NavigationMode Mode,
    Selectable? Up = null,
    Selectable? Down = null,
    Selectable? Left = null,
    Selectable? Right = null
);

/// <summary>Shows the state of the control on the same object.</summary>
public interface IControlLook
{
    void Show(ControlState state);
}

/// <summary>Base of all controls, which can be pointed at, pressed and given the focus.</summary>
public abstract class Selectable
    : SceneBehaviour,
        IPointerEnter,
        IPointerExit,
        IPointerDown,
        IPointerUp,
        ISelect,
        IDeselect
{
    bool interactable = true,
        isOver,
        isDown;
    ControlState? shown;
    NavigationMode navigation;
    Selectable? up,
        down,
        left,
        right;

    public bool Interactable
    {
        get => interactable;
        set
        {
            interactable = value;
            if (IsRunning)
                Refresh();
        }
    }

    public Navigation Navigation
    {
        get => new(navigation, up, down, left, right);
        set
        {
            navigation = value.Mode;
            up = value.Up;
            down = value.Down;
            left = value.Left;
            right = value.Right;
        }
    }

    /// <summary>When set, the focus goes to this control while keys or a pad are in use and no other has it.</summary>
    public bool HasFirstFocus { get; set; }

    public RectTransform Rect => Object.GetOrAdd<RectTransform>();
    protected UserInterface UI => UserInterface.Of(Stage.Picture);

    /// <summary>True if neither the control nor a group above it is switched off.</summary>
    public bool IsInteractable
    {
        get
        {
            if (!interactable || !IsRunning)
                return false;
            for (var current = Object; current != null; current = current.Parent)
                if (current.Get<CanvasGroup>() is { IsRunning: true } group)
                {
                    if (!group.Interactable)
                        return false;
                    if (group.IgnoresParents)
                        return true;
                }
            return true;
        }
    }

    public ControlState State =>
        !IsInteractable ? ControlState.Disabled
        : isDown ? ControlState.Pressed
        : UI.Focus.Selected == Object && UI.Focus.IsVisible ? ControlState.Focused
        : isOver ? ControlState.Highlighted
        : ControlState.Normal;

    /// <summary>When set, the control is drawn in this state whatever happens, for screenshots.</summary>
    public ControlState? Posed { get; set; }

    protected internal override void OnEnabled()
    {
        UI.Focus.Add(this);
        shown = null;
        Refresh();
    }

    protected internal override void OnDisabled()
    {
        isOver = false;
        isDown = false;
        UI.Focus.Remove(this);
    }

    protected internal override void OnFrame(in Hosting.FrameTime time) => Refresh();

    public void Refresh()
    {
        var state = Posed ?? State;
        if (state == shown)
            return;
        shown = state;
        for (var i = 0; i < Object.Behaviours.Count; i++)
            if (Object.Behaviours[i] is IControlLook look)
                look.Show(state);
    }

    public virtual void OnPointerEnter(PointerData pointer) => isOver = true;

    public virtual void OnPointerExit(PointerData pointer) => isOver = false;

    public virtual void OnPointerDown(PointerData pointer) => isDown = pointer.Button == Input.MouseButton.Left;

    public virtual void OnPointerUp(PointerData pointer) => isDown = false;

    public virtual void OnSelect() { }

    public virtual void OnDeselect() { }
}
