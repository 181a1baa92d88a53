using Engine.Input;

namespace Engine.UI;

/// <summary>Rises from the element where it happened to all above, until one of them stops it.</summary>
public abstract class ElementEvent
{
    public VisualElement Target { get; internal set; } = null!;
    public bool IsStopped { get; private set; }

    /// <summary>Elements further up don't get it.</summary>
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
