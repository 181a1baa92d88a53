using Pexa.Matchmaking;

namespace Pexa.Meta.Installers;

/// <summary>The player's team, and what the server pushes about it and about the search for a match.</summary>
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
