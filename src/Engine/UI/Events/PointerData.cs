using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Scenes;

namespace Engine.UI;

/// <summary>Something under a pointer.</summary>
public readonly record struct PointerHit(SceneObject Object, Graphic Graphic, Canvas Canvas, Vector2 Point);

/// <summary>What one button of the mouse, or one finger, does now. Places are pixels of the screen from the lower left.</summary>
public sealed class PointerData(MouseButton button, int? finger = null)
{
    /// <summary>A finger counts as the left one.</summary>
    public MouseButton Button => button;

    /// <summary>Its place in <see cref="InputDevices.Fingers"/>; null for the mouse.</summary>
    public int? Finger => finger;
    public Vector2 Position { get; internal set; }
    public Vector2 Delta { get; internal set; }
    public Vector2 PressPosition { get; internal set; }
    public Vector2 Scroll { get; internal set; }
    public int ClickCount { get; internal set; }

    /// <summary>Whether letting go will be a click; handlers may say no.</summary>
    public bool EligibleForClick { get; set; }
    public bool IsDragging { get; internal set; }

    /// <summary>The topmost thing under the pointer, and that on which it went down.</summary>
    public SceneObject? Over { get; internal set; }
    public SceneObject? Pressed { get; internal set; }

    /// <summary>Through which the press was seen; null for canvases that lie on the screen.</summary>
    public Camera? PressCamera { get; internal set; }

    internal SceneObject? DownOn,
        ClickOn,
        DragOn,
        Hovered;
    internal bool IsDown,
        JustLifted;
    internal float PressTime = -10;
}

// Implemented by behaviours. An event goes to the object under the pointer, or to the nearest one above that handles it.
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

/// <summary>After <see cref="IPointerUp"/>, when the pointer let go on what it had pressed.</summary>
public interface IPointerClick
{
    void OnPointerClick(PointerData pointer);
}

/// <summary>The button went down on something that can be dragged.</summary>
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

// For the object that has the focus.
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

/// <summary>Takes a step of keys or stick for itself; false lets the focus move on.</summary>
public interface IMove
{
    bool OnMove(Vector2 direction);
}
