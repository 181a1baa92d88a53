using System.Collections;
using Engine.Content;
using Engine.Hosting;

namespace Engine.Input;

/// <summary>The controls of a game: maps of actions, their bindings, and the schemes that group devices. An action can
/// be read at any time, and always gives the current state of the devices. Listeners are notified once per frame, by
/// <see cref="Frame"/>.</summary>
public sealed class InputActionAsset : IFrameStep, IEnumerable<InputAction>, IDisposable
{
    sealed record AssetText(string Name, InputActionMap[] Maps, InputControlScheme[] ControlSchemes);

    readonly InputAction[] all;
    InputBinding? bindingMask;
    IReadOnlyList<InputDevice>? devices;

    /// <param name="source">The devices that the actions read.</param>
    public InputActionAsset(string json, InputDevices source, string file = "the input actions")
    {
        (Name, Maps, ControlSchemes) = new AuthoredJson().Parse<AssetText>(json, file);
        Source = source;
        foreach (var map in Maps)
            map.Enter(this);
        all = [.. Maps.SelectMany(map => map.Actions)];
    }

    public string Name { get; }
    public IReadOnlyList<InputActionMap> Maps { get; }
    public IReadOnlyList<InputControlScheme> ControlSchemes { get; }
    public InputDevices Source { get; }

    /// <summary>When set, only bindings that match it are used, and those that belong to no group.</summary>
    public InputBinding? BindingMask
    {
        get => bindingMask;
        set
        {
            bindingMask = value;
            foreach (var action in all)
                action.Rebind();
        }
    }

    /// <summary>When set, only these devices are used.</summary>
    public IReadOnlyList<InputDevice>? Devices
    {
        get => devices;
        set
        {
            devices = value;
            foreach (var action in all)
                action.Rebind();
        }
    }

    public IEnumerable<InputBinding> Bindings => Maps.SelectMany(map => map.Bindings);

    /// <summary>When set to true, disables all actions. When set to false again, those are enabled that the game wants
    /// enabled by then.</summary>
    public bool IsSuspended
    {
        get;
        set
        {
            field = value;
            foreach (var action in all)
                if (value)
                    action.Suspend();
                else if (action.IsWanted)
                    action.Enable();
        }
    }

    public void Enable()
    {
        foreach (var map in Maps)
            map.Enable();
    }

    public void Disable()
    {
        foreach (var map in Maps)
            map.Disable();
    }

    public InputActionMap FindMap(string name) =>
        Maps.FirstOrDefault(map => map.Name == name)
        ?? throw new KeyNotFoundException(
            $"{Name} has no map '{name}'." + Nearest.Hint(name, Maps.Select(map => map.Name))
        );

    /// <summary>Finds an action by its name, by "Map/Action" or by its id.</summary>
    public InputAction? FindAction(string nameOrId, bool throwIfNotFound = false)
    {
        var isId = Guid.TryParse(nameOrId, out var id);
        foreach (var action in all)
            if (isId ? action.Id == id : action.Name == nameOrId || action.ToString() == nameOrId)
                return action;
        if (!throwIfNotFound)
            return null;
        throw new KeyNotFoundException(
            $"{Name} has no action '{nameOrId}'." + Nearest.Hint(nameOrId, all.Select(action => action.Name))
        );
    }

    /// <summary>Finds the first binding that matches a mask. Returns its index in the bindings of its action, or
    /// -1.</summary>
    public int FindBinding(InputBinding mask, out InputAction? action)
    {
        foreach (var candidate in all)
        {
            for (var i = 0; i < candidate.Bindings.Count; i++)
            {
                if (!mask.Matches(candidate.Bindings[i]))
                    continue;
                action = candidate;
                return i;
            }
        }
        action = null;
        return -1;
    }

    public void Frame(in FrameTime time)
    {
        foreach (var action in all)
            if (action.Enabled)
                action.Advance(time.UnscaledElapsed);
    }

    public IEnumerator<InputAction> GetEnumerator() => all.AsEnumerable().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public void Dispose() => Disable();
}

/// <summary>A set of devices that are used together, and the group of the bindings for them.</summary>
public sealed record InputControlScheme(
    string Name,
    string BindingGroup,
    IReadOnlyList<InputControlScheme.Device> Devices
)
{
    public sealed record Device(string DevicePath, bool IsOptional, bool IsOR);
}

/// <summary>Actions that are enabled and disabled together.</summary>
public sealed class InputActionMap(string name, Guid id, List<InputAction> actions, List<InputBinding> bindings)
{
    public string Name => name;
    public Guid Id => id;
    public IReadOnlyList<InputAction> Actions => actions;
    public IReadOnlyList<InputBinding> Bindings => bindings;
    public InputActionAsset Asset { get; private set; } = null!;

    /// <summary>True while any of the actions is enabled.</summary>
    public bool Enabled => actions.Exists(action => action.Enabled);

    public InputAction this[string action] =>
        actions.Find(other => other.Name == action)
        ?? throw new KeyNotFoundException(
            $"The map {name} has no action '{action}'." + Nearest.Hint(action, actions.Select(other => other.Name))
        );

    public void Enable()
    {
        foreach (var action in actions)
            action.Enable();
    }

    public void Disable()
    {
        foreach (var action in actions)
            action.Disable();
    }

    internal void Enter(InputActionAsset asset)
    {
        Asset = asset;
        foreach (var binding in bindings)
            _ = this[binding.Action];
        foreach (var action in actions)
            action.Enter(this, [.. bindings.Where(binding => binding.Action == action.Name)]);
    }
}
