/*
 * Connects listener objects to the actions of a map. AddCallbacks finds a method for each action
 * by reflection and subscribes it to all three of the action's events; RemoveCallbacks undoes this
 * with the stored delegates.
 */
namespace Engine.Input;

/// <summary>A map of actions with named members. Its listeners implement an interface with a method for each action,
/// named "On" and the action.</summary>
public abstract class InputMapActions<TCallbacks>(InputActionMap map)
    where TCallbacks : class
{
    /// <summary>
    /// For each listener, its delegates in the order of map.Actions; both loops pair them by index,
    /// so that order must not change in between.
    /// </summary>
    readonly Dictionary<TCallbacks, Action<InputActionContext>[]> listeners = [];

    public bool enabled => map.Enabled;

    public InputActionMap Get() => map;

    public void Enable() => map.Enable();

    public void Disable() => map.Disable();

    public static implicit operator InputActionMap(InputMapActions<TCallbacks> actions) => actions.Get();

    public void AddCallbacks(TCallbacks? instance)
    {
        // A listener that is already there is skipped, or it would be called twice for each event.
        if (instance == null || listeners.ContainsKey(instance))
            return;
        var calls = listeners[instance] = [
            .. map.Actions.Select(action =>
                typeof(TCallbacks).GetMethod($"On{action.Name}")!.CreateDelegate<Action<InputActionContext>>(instance)
            ),
        ];
        for (var i = 0; i < calls.Length; i++)
        {
            map.Actions[i].Started += calls[i];
            map.Actions[i].Performed += calls[i];
            map.Actions[i].Canceled += calls[i];
        }
    }

    public void RemoveCallbacks(TCallbacks instance)
    {
        if (!listeners.Remove(instance, out var calls))
            return;
        for (var i = 0; i < calls.Length; i++)
        {
            map.Actions[i].Started -= calls[i];
            map.Actions[i].Performed -= calls[i];
            map.Actions[i].Canceled -= calls[i];
        }
    }

    /// <summary>Replaces all listeners by this one; null removes all.</summary>
    public void SetCallbacks(TCallbacks? instance)
    {
        // Loops over a copy of the keys, since RemoveCallbacks takes entries out of the
        // dictionary.
        foreach (var other in listeners.Keys.ToArray())
            RemoveCallbacks(other);
        AddCallbacks(instance);
    }
}
