using System.Numerics;
using Engine.Input;
using static Pexa.Meta.Platform.MetaInputService.InputDeviceTypeHelper;

namespace Pexa.Meta.Platform.MetaInputService;

public interface IInputDeviceDetector
{
    /// <summary>The type of device that the player has used last.</summary>
    IReadOnlyReactiveProperty<InputDeviceType> CurrentDeviceType { get; }

    /// <summary>The types of connected devices, each listed once.</summary>
    IReadOnlyReactiveCollection<InputDeviceType> ConnectedDevices { get; }

    /// <summary>Whether <see cref="CurrentDeviceType"/> changes when another device is used.</summary>
    bool DetectionState { get; set; }

    // The following members are for testers.
    void OverrideDeviceDebug(InputDeviceType type);
    void RemoveDeviceDebug(InputDeviceType type);
    void OverridePlatform(bool mobile);
    bool ForceMobilePlatform { get; }
}

/// <summary>Detects which device the player uses. A drifting stick and a mouse that is only nudged are
/// ignored.</summary>
public sealed class InputDeviceDetector(InputDevices devices) : IInputDeviceDetector, IInitializable, IDisposable
{
    const float DRIFT_THRESHOLD = 0.15f,
        MouseMovementThreshold = 100;

    readonly ReactiveProperty<InputDeviceType> _current = new(InputDeviceType.KeyboardMouse);
    readonly ReactiveCollection<InputDeviceType> _connected = [];
    readonly CompositeDisposable _subscriptions = [];
    Vector2 _mouseMovement;

    public IReadOnlyReactiveProperty<InputDeviceType> CurrentDeviceType => _current;
    public IReadOnlyReactiveCollection<InputDeviceType> ConnectedDevices => _connected;
    public bool DetectionState { get; set; }
    public bool ForceMobilePlatform { get; private set; }

    bool IsMobile => Device.IsMobile || ForceMobilePlatform;
    InputDeviceType Native => IsMobile ? InputDeviceType.Touch : InputDeviceType.KeyboardMouse;
    InputDeviceType Foreign => IsMobile ? InputDeviceType.KeyboardMouse : InputDeviceType.Touch;
    IEnumerable<InputDeviceType> Present =>
        devices
            .Connected.Select(device => GetInputTypeByDevice(device))
            .Where(type => type != InputDeviceType.NotSupported);

    public void Initialize()
    {
        _subscriptions.Add(devices.Events.Subscribe(OnEvent));
        _subscriptions.Add(devices.Changes.Subscribe(OnChange));
        SetCurrentDevice(Present.Contains(Native) ? Native : Present.FirstOrDefault(_current.Value));
        foreach (var type in Present)
            AddDevice(type);
        DetectionState = true;
    }

    public void OverrideDeviceDebug(InputDeviceType type)
    {
        if (type == Foreign)
            return;
        SetCurrentDevice(type);
        AddDevice(type);
    }

    public void RemoveDeviceDebug(InputDeviceType type) => RemoveDevice(type);

    public void OverridePlatform(bool mobile)
    {
        ForceMobilePlatform = mobile;
        RemoveDevice(mobile ? InputDeviceType.KeyboardMouse : InputDeviceType.Touch);
        AddDevice(mobile ? InputDeviceType.Touch : InputDeviceType.KeyboardMouse);
    }

    public void Dispose()
    {
        _subscriptions.Dispose();
        _current.Dispose();
    }

    void OnEvent(DeviceEvent deviceEvent)
    {
        var isIntended =
            DetectionState
            && deviceEvent.Device.Kind switch
            {
                InputDeviceKind.OnScreen => false,
                InputDeviceKind.Gamepad => devices.Gamepads[deviceEvent.Device.Pad]
                    is { Buttons: not 0 }
                        or { Farthest: > DRIFT_THRESHOLD },
                InputDeviceKind.Mouse => deviceEvent.Movement is { } moved
                    && (_mouseMovement += moved).Length() >= MouseMovementThreshold,
                _ => true,
            };
        if (!isIntended)
            return;
        _mouseMovement = default;
        SetCurrentDevice(
            deviceEvent.Device.Kind == InputDeviceKind.Mouse
                ? InputDeviceType.KeyboardMouse
                : GetInputTypeByDevice(deviceEvent.Device)
        );
    }

    void OnChange(DeviceChange change)
    {
        var type = GetInputTypeByDevice(change.Device);
        if (change.IsConnected)
            AddDevice(type);
        else if (type.IsGamepad() && !Present.Contains(type))
            RemoveDevice(type);
    }

    void SetCurrentDevice(InputDeviceType type)
    {
        if (type == InputDeviceType.NotSupported || type == _current.Value)
            return;
        _current.Value = type;
        Log.Info($"[InputDevice] Current input device: {type}");
    }

    void AddDevice(InputDeviceType type)
    {
        if (type == InputDeviceType.NotSupported || _connected.Contains(type))
            return;
        _connected.Add(type);
        Log.Info($"[InputDevice] Add device {type}");
    }

    void RemoveDevice(InputDeviceType type)
    {
        if (_connected.Remove(type))
            Log.Info($"[InputDevice] Remove device {type}");
    }
}
