using Engine.UI;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Decides whether an open tooltip closes. It is queried in each frame; a press outside the tooltip closes it.
/// </summary>
public interface ITooltipCloseQuery
{
    /// <summary>
    /// The position of the press, in pixels from the lower left corner. For a gamepad it lies outside the screen.
    /// </summary>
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
