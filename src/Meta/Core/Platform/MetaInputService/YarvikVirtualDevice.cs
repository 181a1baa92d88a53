using Engine.Input;

namespace Pexa.Meta.Platform.MetaInputService;

/// <summary>A virtual device for the controls on the touch screen. If the value of a control is a whole number, it is
/// stored in X.</summary>
public sealed class YarvikVirtualDevice(InputDevices devices)
{
    public VirtualControl MoveStick { get; } = Control(devices, nameof(MoveStick));
    public VirtualControl LookStick { get; } = Control(devices, nameof(LookStick));
    public VirtualControl Delta { get; } = Control(devices, nameof(Delta));
    public VirtualControl SelectorTauntSlot { get; } = Control(devices, nameof(SelectorTauntSlot));
    public VirtualControl SelectorEmojiSlot { get; } = Control(devices, nameof(SelectorEmojiSlot));

    static VirtualControl Control(InputDevices devices, string name) =>
        devices.Virtual($"<{nameof(YarvikVirtualDevice)}>/{name}");
}
