/*
 * Handles each AssignPlayerToTeam request by linking player and team both ways: a TeamLink on the
 * player, a TeamMember entry on the team. The team number comes from the player's seat, or from
 * FindTeamForBot if there is none. Team then turns the number into an entity, creating it on first
 * use and reusing it afterwards.
 */
using Engine.Entities;
using Pexa.Common.Character.Systems;
using Pexa.Common.Player;
using Pexa.Common.Player.Systems;
using Pexa.Common.Requests;
using Pexa.Common.Team;

namespace Pexa.Servers.Match;

/// <summary>Puts humans into the teams of their seats, and bots into teams that have room.</summary>
[InGroup<SimulationGroup>]
[After<PlayerCreationSystem>, Before<CharacterCreateSystem>]
sealed class ServerTeamSystem : RoomSystem
{
    readonly Dictionary<int, Entity> _teams = [];
    readonly Dictionary<int, int> _bots = [];

    protected override void OnCreate()
    {
        base.OnCreate();
        Require<TeamTemplateHolder>();
        Require<AssignPlayerToTeam>();
    }

    protected override void OnUpdate()
    {
        // The loop destroys requests and may create teams, so it walks a copy instead of the live
        // query.
        using var requests = Query<AssignPlayerToTeam>().Copy();
        foreach (var request in requests)
        {
            var player = World.Get<AssignPlayerToTeam>(request).Player;
            var team = Team(Room.SeatOf(World.Get<MetaPlayerId>(player).PlayerId)?.Team ?? FindTeamForBot());
            World.Set(player, new TeamLink { Team = team });
            World.Buffer<TeamMember>(team).Add(new TeamMember { Player = player });
            World.Destroy(request);
        }
    }

    int FindTeamForBot()
    {
        // Takes the lowest number with room. With TeamSize 2, one human and one bot fill team 0,
        // so the next bot gets team 1.
        var number = 0;
        while (Room.HumansIn(number) + _bots.GetValueOrDefault(number) >= Room.TeamSize)
            number++;
        // Booking the place at once lets the next request in the same loop see it.
        _bots[number] = _bots.GetValueOrDefault(number) + 1;
        return number;
    }

    Entity Team(int number)
    {
        if (_teams.TryGetValue(number, out var team))
            return team;

        team = TeamFactory.CreateTeam(
            World.Singleton<TeamTemplateHolder>(),
            World,
            World.SingletonBuffer<IdentitySingletonBuffer>()
        );
        if (Room.TeamSize > 1 && World.TrySingleton(out TeamVisualPresets presets))
        {
            // Numbers beyond the presets wrap around: with 8 presets, team 9 gets preset 1.
            var preset = (byte)(number % presets.Blob.Presets.Length);
            World.Get<TeamInfo>(team).TeamVisualPreset = preset;
            World.Set(team, presets.Blob.Presets[preset].TeamNameAlias);
        }
        return _teams[number] = team;
    }
}
