using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>A graphic under a pointer, and the point where it is hit.</summary>
public readonly record struct PointerHit(SceneObject Object, Graphic Graphic, Canvas Canvas, Vector2 Point);

/// <summary>State of one mouse button or one finger. Positions are pixels of the screen from the lower left.</summary>
public sealed class PointerData(MouseButton button, int? finger = null)
{
    /// <summary>The mouse button; <see cref="MouseButton.Left"/> for a finger.</summary>
    public MouseButton Button => button;

    /// <summary>The finger's index in <see cref="InputDevices.Fingers"/>; null for the mouse.</summary>
    public int? Finger => finger;
    public Vector2 Position { get; internal set; }
    public Vector2 Delta { get; internal set; }
    public Vector2 PressPosition { get; internal set; }
    public Vector2 Scroll { get; internal set; }
    public int ClickCount { get; internal set; }

    /// <summary>Whether letting go will be a click. Handlers may set it to false.</summary>
    public bool EligibleForClick { get; set; }
    public bool IsDragging { get; internal set; }

    /// <summary>The topmost object under the pointer.</summary>
    public SceneObject? Over { get; internal set; }

    /// <summary>The topmost object where the pointer went down; null while it is up.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>The camera that sees the pressed canvas; null for canvases that lie on the screen.</summary>
    public Camera? PressCamera { get; internal set; }

    internal SceneObject? DownOn,
        ClickOn,
        DragOn,
        Hovered;
    internal bool IsDown,
        JustLifted;
    internal float PressTime = -10;
}

// Behaviours implement these. An event goes to the object under the pointer, or to the nearest one above that handles
// it.
public interface IPointerEnter
{
    void OnPointerEnter(PointerData pointer);
}

public interface IPointerExit
{
    void OnPointerExit(PointerData pointer);
}

public interface IPointerMove
{
    void OnPointerMove(PointerData pointer);
}

public interface IPointerDown
{
    void OnPointerDown(PointerData pointer);
}

public interface IPointerUp
{
    void OnPointerUp(PointerData pointer);
}

/// <summary>Called after <see cref="IPointerUp"/>, when the pointer is let go over the object that it
/// pressed.</summary>
public interface IPointerClick
{
    void OnPointerClick(PointerData pointer);
}

/// <summary>Called when the button goes down on something that can be dragged, before any movement.</summary>
public interface IPotentialDrag
{
    void OnPotentialDrag(PointerData pointer);
}

public interface IBeginDrag
{
    void OnBeginDrag(PointerData pointer);
}

public interface IDrag
{
    void OnDrag(PointerData pointer);
}

public interface IEndDrag
{
    void OnEndDrag(PointerData pointer);
}

public interface IScroll
{
    void OnScroll(PointerData pointer);
}

// The following events go to the object that has the focus.
public interface ISelect
{
    void OnSelect();
}

public interface IDeselect
{
    void OnDeselect();
}

public interface ISubmit
{
    void OnSubmit();
}

public interface ICancel
{
    void OnCancel();
}

/// <summary>Lets a control use a step of the arrow keys or the stick itself. When it returns false, the focus moves
/// on.</summary>
public interface IMove
{
    bool OnMove(Vector2 direction);
}
