/*
 * Registers ticket, authentication, network, relay and queue services for the Matchmaking context.
 */
using Engine.Netcode;
using Pexa.Matchmaking;
using Pexa.Matchmaking.Hosted;

namespace Pexa.Meta.Installers;

/// <summary>Binds the screen on which testers start matches without the lobby.</summary>
[InstallIn(Contexts.Matchmaking)]
sealed class MatchmakingSceneInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<AuthorizedTicketAgent>();
        Container.Single<MemoryAuthenticationService>();
        Container.Single<UdpNetwork>();
        // The relay address is resolved from the server settings when the service is created, so
        // the settings must be available by then.
        Container.Single<IRelayService>(c => new WebRelayService(
            c.Get<IServerSettingsProvider>().Settings.Resolve("/relay")
        ));
        Container.Single<QueueSearch>().AndSelf();
    }
}
