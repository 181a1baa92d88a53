using Pexa.Meta.Platform.Support;

namespace Pexa.Meta.PresentationModels;

public sealed class PcUserSupportDialogProvider(IGenerateCodeDialogDataFactory factory, IDialogDataQueue dialogs)
    : IUserSupport
{
    public void ShowFaq() => dialogs.Enqueue(factory.CreateHelpDialog());
}

/// <summary>
/// Opens the help that fits the device: the help code on a desktop, the help centre on a phone (or on a desktop that
/// simulates one).
/// </summary>
public sealed class PlatformUserSupport(
    IInputDeviceDetector devices,
    PcUserSupportDialogProvider desktop,
    HelpShiftUserSupport? helpCentre = null
) : IUserSupport
{
    public void ShowFaq()
    {
        var isPhone = Device.IsMobile || devices.ForceMobilePlatform;
        var support = isPhone ? helpCentre ?? (IUserSupport)new DummyUserSupport() : desktop;
        support.ShowFaq();
    }
}
