using Pexa.Meta.Platform.Payments;

namespace Pexa.Meta.Installers;

/// <summary>All that a build with a real store and real advertisers replaces.</summary>
[InstallIn(Contexts.Session, InstallStep.Services)]
sealed class StandInsInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single(_ => StandInSettings.Load()).AsSelf();
        Container.Single<TestStore>();
        Container.Single<EditorProcessPayloadStrategy>();
        Container.Single<TestConsent>().AndSelf();
        Container.Single<TestAdMediation>();
    }
}
