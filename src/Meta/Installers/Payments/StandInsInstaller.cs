using Pexa.Meta.Platform.Payments;

namespace Pexa.Meta.Installers;

/// <summary>Binds the stand-ins that a build with a real store and real ads has to replace.</summary>
[InstallIn(Contexts.Session, InstallStep.Services)]
sealed class StandInsInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single(_ => StandInSettings.Load()).AsSelf();
        Container.Single<TestStore>();
        Container.Single<EditorProcessPayloadStrategy>();
        Container.Single<TestConsent>();
        Container.Single<TestAdMediation>();
    }
}
