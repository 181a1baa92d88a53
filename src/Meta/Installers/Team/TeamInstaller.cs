using Pexa.Matchmaking;

namespace Pexa.Meta.Installers;

/// <summary>Binds the player's team, and the handlers of the server's events about the team and about the search for a
/// match.</summary>
[InstallIn(Contexts.Session)]
public sealed class TeamInstaller : Installer
{
    public override void InstallBindings()
    {
        Container.Single<MatchmakerQueueProvider>();
        Container.Single<TeamModel>().Eager();
        Container.Single<UpdateTeamEventHandler>().AndSelf().Eager();
        Container.Single<TeamToFightEventHandler>().AndSelf().Eager();
        Container.Single<MatchmakerUpdateEventHandler>().AndSelf();
    }
}
