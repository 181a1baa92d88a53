using pexaDTO;

namespace Pexa.Servers;

/// <summary>A second player for scripts and tests, who does in a team what the script says. They have no account, and
/// join no match.</summary>
public sealed class ScriptedMate(MetaServer server)
{
    const long Id = -100;
    const int HeroId = 3;
    const string Queue = "blitz-coop-2p";

    static Player Player =>
        new()
        {
            PlayerId = Id,
            DisplayName = "Matey",
            Formations = new() { ActiveHeroId = HeroId },
            Heroes =
            {
                new Hero { Id = HeroId, Customization = new() },
            },
        };

    public void Host(string code) => Do(teams => teams.Create(Player, Queue, code));

    public void JoinTeamOf(long playerId) => Do(teams => teams.Join(Player, teams.CodeOf(playerId)));

    public void SetReady(bool isReady) => Do(teams => teams.SetReady(Id, isReady));

    public void Kick(long playerId) => Do(teams => teams.Kick(Id, playerId));

    public void Leave() => Do(teams => teams.Leave(Id));

    void Do(Action<Teams> action)
    {
        lock (server.Gate)
            action(server.Teams);
    }
}
