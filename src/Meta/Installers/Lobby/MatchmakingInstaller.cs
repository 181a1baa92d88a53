using Pexa.Matchmaking;

namespace Pexa.Meta.Installers;

/// <summary>The way into a match. It belongs to the session, since a search also starts from the result of the match
/// before.</summary>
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
