using Engine.UI;

namespace Pexa.Meta.PresentationModels;

/// <summary>Is asked in each frame while a tooltip is open; it closes when the press lies outside it.</summary>
public interface ITooltipCloseQuery
{
    /// <summary>Pixels from the lower left; off the screen for a pad.</summary>
    Vector3 ClickPosition { get; }
    bool ShouldClose();
}

public sealed class AnyButtonTooltipClose(
    ICommonInputProvider commonInputProvider,
    IInputDeviceDetector deviceDetector,
    UserInterface ui
) : ITooltipCloseQuery
{
    public Vector3 ClickPosition =>
        deviceDetector.CurrentDeviceType.Value.IsGamepad() ? -Vector3.One : new Vector3(ui.Pointers.Main.Position, 0);

    public bool ShouldClose() =>
        ui.Devices.PointerWasPressed || commonInputProvider.IsAnyPressed(exceptMouseDelta: true);
}
