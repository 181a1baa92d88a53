using Engine.Input;

namespace Pexa.Meta.Platform.MetaInputService;

/// <summary>The device that the controls on the screen write into. Whole numbers lie in X of a control's value.</summary>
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
