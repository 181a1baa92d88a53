using Engine.Input;

namespace Engine.UI;

/// <summary>An event that goes to the element where it happened, then to each one above, until one of them stops
/// it.</summary>
public abstract class ElementEvent
{
    public VisualElement Target { get; internal set; } = null!;
    public bool IsStopped { get; private set; }

    /// <summary>Keeps the event from the elements further up.</summary>
    public void StopPropagation() => IsStopped = true;
}

public sealed class ClickEvent : ElementEvent;

/// <summary>The focused element was confirmed, by key or pad.</summary>
public sealed class NavigationSubmitEvent : ElementEvent;

public sealed class KeyDownEvent(Key key) : ElementEvent
{
    public Key Key => key;
}

public sealed class ChangeEvent<T>(T before, T now) : ElementEvent
{
    public T Before => before;
    public T Now => now;
}
