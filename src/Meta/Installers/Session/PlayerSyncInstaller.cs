using Pexa.Meta.Platform.Ab;
using Pexa.Meta.Platform.Common;

namespace Pexa.Meta.Installers;

/// <summary>What takes the player over when the server sends him: before any feature hears of it.</summary>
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
