using Pexa.Meta.Platform.Support;

namespace Pexa.Meta.Installers;

/// <summary>In the session, because errors at the start have a button for help too.</summary>
[InstallIn(Contexts.Session)]
sealed class SupportInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<TestHelpCentre>();
        Container.Single<HelpShiftMetaDataFactory>().AsSelf();
        Container.Single<HelpShiftUserSupport>().As<HelpShiftUserSupport, IDisposable>();
        Container.Single<GenerateCodeDialogDataFactory>();
        Container.Single<PcUserSupportDialogProvider>().AsSelf();
        Container.Single<PlatformUserSupport>();
        Container.Single<ForceLogSender>().Eager();
    }
}
