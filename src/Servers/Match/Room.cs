using Engine.Entities;
using Engine.Netcode;
using Pexa.Common.Match;

namespace Pexa.Servers.Match;

/// <summary>The place of one human in a match.</summary>
sealed class Seat(Invitation? invitation, int team)
{
    /// <summary>Null while it waits for a guest.</summary>
    public Invitation? Invitation { get; set; } = invitation;

    /// <summary>Number of its team among those of the match.</summary>
    public int Team => team;
    public bool HasAskedForPlayer { get; set; }
    public Entity Player { get; set; }

    /// <summary>Null, or gone, while nobody is logged in.</summary>
    public Entity Connection { get; set; }
    public bool HasEverCome { get; set; }

    /// <summary>The player has hung up, as opposed to having lost the line.</summary>
    public bool HasLeft { get; set; }

    /// <summary>Seconds on the server's clock at which the player was last connected.</summary>
    public double LastSeen { get; set; }

    /// <summary>Of the current connection: it waits to hear what is played, or has heard it.</summary>
    public bool WantsGameInfo { get; set; }
    public bool HasGameInfo { get; set; }

    /// <summary>For the current stage.</summary>
    public bool IsReady { get; set; }
}

enum RoomPhase
{
    Opening,
    Loading,

    /// <summary>The map is there, and the round waits for the players.</summary>
    Gathering,
    Playing,
    Closed,
}

/// <summary>What the systems of a match server share; one a world.</summary>
sealed class Room(MatchPlan plan, MatchContent content, NetworkServer network) : IComponent
{
    public MatchPlan Plan => plan;
    public MatchContent Content => content;
    public NetworkServer Network => network;
    public List<Seat> Seats { get; } = [];
    public RoomPhase Phase { get; set; }

    /// <summary>Set when a tester has asked the server to end.</summary>
    public int? ExitCode { get; set; }
    public int TeamSize { get; private set; } = 1;

    /// <summary>The map of the current stage, as clients are told of it.</summary>
    public Common.RPC.ChangeSceneNotify Scene { get; set; }

    /// <summary>Parties get their teams first; those who came alone fill the gaps.</summary>
    public void LaySeats(int teamSize)
    {
        TeamSize = teamSize;
        var parties = plan.Invitations.Where(player => player.Party > 0).GroupBy(player => player.Party);
        foreach (var party in parties.SelectMany(party => party.Chunk(teamSize)))
            AddTogether(party);
        foreach (var player in plan.Invitations.Where(player => player.Party <= 0))
            AddTogether([player]);
        for (var i = 0; i < plan.Guests; i++)
            AddTogether([null]);
    }

    public Seat? SeatOf(Entity connection)
    {
        foreach (var seat in Seats)
            if (!connection.IsNull && seat.Connection == connection)
                return seat;
        return null;
    }

    public Seat? SeatOf(long playerId) => Seats.Find(seat => seat.Invitation?.PlayerId == playerId);

    public int HumansIn(int team) => Seats.Count(seat => seat.Team == team);

    void AddTogether(Invitation?[] players)
    {
        var team = 0;
        while (HumansIn(team) + players.Length > TeamSize)
            team++;
        Seats.AddRange(players.Select(player => new Seat(player, team)));
    }
}

/// <summary>A system of the match server itself, as opposed to the rules that all worlds share.</summary>
[RunsIn(WorldKind.Server)]
abstract class RoomSystem : SystemBase
{
    protected Room Room => World.Singleton<Room>();

    protected override void OnCreate() => Require<Room>();
}
