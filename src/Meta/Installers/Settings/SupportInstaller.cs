using Pexa.Meta.Platform.Support;

namespace Pexa.Meta.Installers;

/// <summary>Binds the support. It belongs to the session, because error messages at the start of the game also have a
/// help button.</summary>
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
