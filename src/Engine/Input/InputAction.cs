using System.Numerics;
using Engine.Content;
using Engine.Maths;

namespace Engine.Input;

public enum InputActionType : byte
{
    Value,
    Button,
}

public enum InputActionPhase : byte
{
    Waiting,
    Started,
    Performed,
    Canceled,
}

/// <summary>The control that operates an action: its binding, and the device that it is on.</summary>
public readonly record struct ActiveControl(InputBinding Binding, InputDevice Device);

/// <summary>The data that listeners of an action get.</summary>
public readonly record struct InputActionContext(
    InputAction Action,
    InputActionPhase Phase,
    double Time,
    ActiveControl Control
)
{
    public bool Started => Phase == InputActionPhase.Started;
    public bool Performed => Phase == InputActionPhase.Performed;
    public bool Canceled => Phase == InputActionPhase.Canceled;
}

/// <summary>Something that a player can do, with any device. Its value, and whether it is held, can be read at any
/// time. While it is disabled, it reads as zero and not held. Interactions, such as a short tap, only affect when
/// listeners are notified.</summary>
public sealed class InputAction(
    string name,
    InputActionType type,
    Guid id,
    string expectedControlType = "",
    string processors = "",
    string interactions = "",
    bool initialStateCheck = false
)
{
    /// <summary>A button counts as pressed from this value on.</summary>
    public const float PressPoint = 0.5f;

    InputSource[]? sources;
    InputProcessor[] actionProcessors = [];

    /// <summary>The binding that started the action, or null. Only this binding can end it.</summary>
    InputSource? activeSource;
    ActiveControl startedBy;
    bool wasHeld;
    Vector2 lastValue;

    public string Name => name;
    public InputActionType Type => type;
    public Guid Id => id;
    public string ExpectedControlType => expectedControlType;
    public string Processors => processors;
    public string Interactions => interactions;
    public bool InitialStateCheck => initialStateCheck;

    public InputActionMap Map { get; private set; } = null!;
    public IReadOnlyList<InputBinding> Bindings { get; private set; } = [];
    public bool Enabled { get; private set; }
    public InputActionPhase Phase { get; private set; }

    /// <summary>True in the frame in which the action was performed: pressed, tapped or held long enough, as its
    /// interactions say.</summary>
    public bool WasPerformed { get; private set; }

    /// <summary>True in the first frame in which the action is held, whatever its interactions say.</summary>
    public bool WasPressed { get; private set; }

    /// <summary>The control that determines <see cref="Value"/>; null while nothing is moved.</summary>
    public ActiveControl? ActiveControl
    {
        get
        {
            Read(out var strongest);
            return strongest?.Control(Map.Asset);
        }
    }

    /// <summary>The first binding in a group. Of a composite binding, it is the first part in that group.</summary>
    public InputBinding? BindingIn(string group) => Bindings.FirstOrDefault(binding => binding.IsIn(group));

    public event Action<InputActionContext>? Started,
        Performed,
        Canceled;

    /// <summary>The value of the bound control that is moved furthest.</summary>
    public Vector2 Value => Read(out _);
    public float Axis => Value.X;

    public bool IsPressed => Enabled && IsActuated;

    /// <summary>True if one of the controls is held, even while the action is disabled.</summary>
    public bool IsActuated
    {
        get
        {
            foreach (var source in Sources)
                if (source.Read(Map.Asset).LengthSquared() >= PressPoint * PressPoint)
                    return true;
            return false;
        }
    }

    /// <summary>Whether the game wants the action enabled. It only differs from <see cref="Enabled"/> while the asset
    /// is suspended.</summary>
    internal bool IsWanted { get; private set; }

    public void Enable()
    {
        IsWanted = true;
        if (Enabled || Map.Asset.IsSuspended)
            return;
        Enabled = true;
        wasHeld = IsPressed;
        // A control that is already held doesn't start the action until it is released, unless the initial state
        // counts.
        if (initialStateCheck)
            return;
        foreach (var source in Sources)
            source.WaitsForRelease = source.Read(Map.Asset) != default;
    }

    public void Disable()
    {
        IsWanted = false;
        Suspend();
    }

    internal void Suspend()
    {
        if (!Enabled)
            return;
        End(0);
        Enabled = WasPressed = WasPerformed = false;
    }

    internal Vector2 Read(out InputSource? strongest)
    {
        strongest = null;
        var value = Vector2.Zero;
        if (!Enabled)
            return value;
        foreach (var source in Sources)
        {
            var read = source.Read(Map.Asset);
            if (read.LengthSquared() <= value.LengthSquared())
                continue;
            value = read;
            strongest = source;
        }
        foreach (var step in actionProcessors)
            value = step.Apply(value);
        return value;
    }

    internal void Enter(InputActionMap map, InputBinding[] bindings)
    {
        Map = map;
        Bindings = bindings;
        foreach (var binding in bindings)
            binding.Owner = this;
        _ = Sources;
    }

    /// <summary>Called when the bindings, or the mask that selects them, have changed.</summary>
    internal void Rebind()
    {
        if (Enabled)
            End(0);
        sources = null;
    }

    InputSource[] Sources
    {
        get
        {
            if (sources != null)
                return sources;
            actionProcessors = InputProcessor.Parse(processors);
            return sources = [.. InputSource.Of(this)];
        }
    }

    /// <summary>Called once per frame. Checks whether the action has started, been performed or ended, and notifies
    /// listeners.</summary>
    internal void Advance(double time)
    {
        WasPerformed = false;
        var isHeldNow = IsPressed;
        WasPressed = isHeldNow && !wasHeld;
        wasHeld = isHeldNow;
        if (activeSource == null)
        {
            foreach (var source in Sources)
            {
                var read = source.Read(Map.Asset);
                var begins =
                    type == InputActionType.Value && source.Interaction == InputInteraction.None
                        ? read != default
                        : read.LengthSquared() >= PressPoint * PressPoint;
                source.WaitsForRelease &= begins;
                if (!begins || source.WaitsForRelease)
                    continue;
                activeSource = source;
                source.Began = time;
                startedBy = source.Control(Map.Asset);
                Notify(InputActionPhase.Started, time);
                if (source.Interaction is InputInteraction.None or InputInteraction.Press)
                    Perform(time);
                lastValue = read;
                return;
            }
            return;
        }
        var value = activeSource.Read(Map.Asset);
        var isHeld =
            type == InputActionType.Value && activeSource.Interaction == InputInteraction.None
                ? value != default
                : value.LengthSquared() >= PressPoint * PressPoint;
        var duration = time - activeSource.Began;
        switch (activeSource.Interaction)
        {
            case InputInteraction.Tap when !isHeld && duration <= InputSource.TapTime:
                Perform(time);
                break;
            case InputInteraction.Tap when isHeld && duration > InputSource.TapTime:
                activeSource.WaitsForRelease = true;
                isHeld = false;
                break;
            case InputInteraction.Hold
                when isHeld && Phase == InputActionPhase.Started && duration >= InputSource.HoldTime:
                Perform(time);
                break;
            case InputInteraction.None when isHeld && type == InputActionType.Value && value != lastValue:
                Perform(time);
                break;
        }
        lastValue = value;
        if (!isHeld)
            End(time);
    }

    void Perform(double time)
    {
        WasPerformed = true;
        Notify(InputActionPhase.Performed, time);
    }

    void End(double time)
    {
        if (activeSource == null)
            return;
        // A tap that was performed is complete, so it can't be cancelled any more.
        var isDone = activeSource.Interaction == InputInteraction.Tap && Phase == InputActionPhase.Performed;
        activeSource = null;
        if (!isDone)
            Notify(InputActionPhase.Canceled, time);
        Phase = InputActionPhase.Waiting;
    }

    void Notify(InputActionPhase phase, double time)
    {
        Phase = phase;
        var listeners = phase switch
        {
            InputActionPhase.Started => Started,
            InputActionPhase.Performed => Performed,
            _ => Canceled,
        };
        listeners?.Invoke(new InputActionContext(this, phase, time, startedBy));
    }

    public override string ToString() => $"{Map?.Name}/{name}";
}

enum InputInteraction : byte
{
    None,
    Press,
    Tap,
    Hold,
}

/// <summary>A binding with its parts, prepared for reading.</summary>
sealed class InputSource
{
    /// <summary>In seconds: a press that is no longer than the first is a tap; one that lasts for the second is a
    /// hold.</summary>
    public const double TapTime = 0.2,
        HoldTime = 0.4;

    enum Shape : byte
    {
        Single,
        Vector,
        Modified,
    }

    static readonly string[] VectorParts = ["up", "down", "left", "right"],
        ModifiedParts = ["modifier1", "modifier2", "binding"];

    readonly InputControl[] controls;
    readonly InputProcessor[] processors;
    readonly Shape shape;
    readonly InputBinding binding;

    public readonly InputInteraction Interaction;
    public double Began;
    public bool WaitsForRelease;

    InputSource(InputAction action, InputBinding binding, IReadOnlyList<InputBinding> parts)
    {
        this.binding = binding;
        var devices = action.Map.Asset.Source;
        shape =
            !binding.IsComposite ? Shape.Single
            : binding.Path == "TwoModifiers" ? Shape.Modified
            : Shape.Vector;
        controls =
            shape == Shape.Single
                ? [new InputControl(binding.EffectivePath, devices)]
                :
                [
                    .. (shape == Shape.Vector ? VectorParts : ModifiedParts).Select(name => new InputControl(
                        PathOf(name),
                        devices
                    )),
                ];
        processors = InputProcessor.Parse(binding.EffectiveProcessors);
        var interaction =
            binding.EffectiveInteractions.Length > 0 ? binding.EffectiveInteractions : action.Interactions;
        if (interaction.Length > 0 && !Enum.TryParse(interaction.Split('(')[0], out Interaction))
            throw new FormatException(
                $"There is no input interaction '{interaction}'."
                    + Nearest.Hint(interaction, Enum.GetNames<InputInteraction>())
            );

        string PathOf(string name) =>
            parts.FirstOrDefault(part => part.Name.Equals(name, StringComparison.OrdinalIgnoreCase))?.EffectivePath
            ?? "";
    }

    /// <summary>See <see cref="InputControl.IsMovement"/>.</summary>
    public bool IsMovement => controls[0].IsMovement;
    public bool IsOnScreen => controls[0].IsOnScreen;

    public ActiveControl Control(InputActionAsset asset)
    {
        var moved = controls[^1];
        foreach (var control in controls)
            if (control.Read(asset.Source, asset.Devices) != default)
                moved = control;
        return new ActiveControl(binding, moved.DeviceOf(asset.Source, asset.Devices));
    }

    public static IEnumerable<InputSource> Of(InputAction action)
    {
        var mask = action.Map.Asset.BindingMask;
        for (var i = 0; i < action.Bindings.Count; i++)
        {
            var binding = action.Bindings[i];
            if (binding.IsPartOfComposite)
                continue;
            var parts = action.Bindings.Skip(i + 1).TakeWhile(part => part.IsPartOfComposite).ToArray();
            // A composite belongs to the groups of its parts.
            if (Counts(binding) && (parts.Length == 0 || parts.Any(Counts)))
                yield return new InputSource(action, binding, parts);
        }

        bool Counts(InputBinding binding) => mask == null || binding.Groups.Length == 0 || mask.Matches(binding);
    }

    public Vector2 Read(InputActionAsset asset)
    {
        var value = shape switch
        {
            Shape.Vector => new Vector2(Held(3) - Held(2), Held(0) - Held(1)).NormalizeOrZero(),
            Shape.Modified => Held(0) + Held(1) == 2 ? ReadPart(2) : Vector2.Zero,
            _ => ReadPart(0),
        };
        foreach (var step in processors)
            value = step.Apply(value);
        return value;

        Vector2 ReadPart(int part) => controls[part].Read(asset.Source, asset.Devices);
        int Held(int part) => ReadPart(part).LengthSquared() >= InputAction.PressPoint * InputAction.PressPoint ? 1 : 0;
    }
}
