using Pexa.Meta.Platform.Support;

namespace Pexa.Meta.PresentationModels;

public sealed class PcUserSupportDialogProvider(IGenerateCodeDialogDataFactory factory, IDialogDataQueue dialogs)
    : IUserSupport
{
    public void ShowFaq() => dialogs.Enqueue(factory.CreateHelpDialog());
}

/// <summary>A desktop gets the help code. A phone, or a desktop that plays one, gets the help centre.</summary>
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
