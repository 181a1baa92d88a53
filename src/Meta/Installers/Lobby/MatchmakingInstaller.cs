using Pexa.Matchmaking;

namespace Pexa.Meta.Installers;

/// <summary>Binds the search for matches. It belongs to the session, because a search can also be started from the
/// result of the previous match.</summary>
[InstallIn(Contexts.Session)]
public sealed class MatchmakingInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<PlayerIdProvider>();
        Container.Single<NoPlayerAuthentication>();
        Container.Single<UdpLatencyService>();
        Container.Single<QosService>();
        Container.Single<TicketAgentFactory>();
        Container.Fresh<KestroMatchmaker>();
        Container.Single<BattleGameModeModel>();
        Container.Single<ClientGameLauncher>().AndSelf();
        Container.Single<MatchmakingProvider>();
    }
}
