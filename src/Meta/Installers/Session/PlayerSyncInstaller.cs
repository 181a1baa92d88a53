using Pexa.Meta.Platform.Ab;
using Pexa.Meta.Platform.Common;

namespace Pexa.Meta.Installers;

/// <summary>Binds the services that apply the player when the server sends them. They run before the features are
/// notified.</summary>
[InstallIn(Contexts.Session, InstallStep.PlayerState)]
sealed class PlayerSyncInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<ServerVariablesHolder>().Eager();
        Container.Single<PlayerStateUpdater>().Eager();
        Container.Single<AbTagHandler>();
        Container.Single<PlayerSettingsState>();
        Container.Single<PexaVariableStorage<MSP.Request>>().With(MSP.Request.SET_SETTINGS);
        Container
            .Single<KeyRoutingVariableStorage>()
            .As<IKeyRoutingVariableStorage>()
            .With(RoutedSettingsKeys.ServerKeys);
    }
}
