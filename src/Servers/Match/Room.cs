using Engine.Entities;
using Engine.Netcode;
using Pexa.Common.Match;
using Pexa.Server.Dto;

namespace Pexa.Servers.Match;

/// <summary>The seat of one human in a match.</summary>
sealed class Seat(Invitation? invitation, int team)
{
    /// <summary>The player for whom the seat is kept; null while it waits for a guest.</summary>
    public Invitation? Invitation { get; set; } = invitation;

    /// <summary>Index of the seat's team in the match.</summary>
    public int Team => team;
    public bool HasAskedForPlayer { get; set; }
    public Entity Player { get; set; }

    /// <summary>The player's connection. It is null, or no longer exists, while nobody is logged in.</summary>
    public Entity Connection { get; set; }
    public bool HasEverCome { get; set; }

    /// <summary>Whether the player has left on purpose, rather than having lost the connection.</summary>
    public bool HasLeft { get; set; }

    /// <summary>Number of the last round whose statistics the listener got for this player.</summary>
    public int ReportedRound { get; set; }

    /// <summary>Seconds on the server's clock at which the player was last connected.</summary>
    public double LastSeen { get; set; }

    /// <summary>Whether the current connection has asked which map is played and still waits for the answer.</summary>
    public bool WantsGameInfo { get; set; }

    /// <summary>Whether the current connection has been told which map is played.</summary>
    public bool HasGameInfo { get; set; }

    /// <summary>Whether the player has loaded the map of the current stage.</summary>
    public bool IsReady { get; set; }
}

enum RoomPhase
{
    Opening,
    Loading,

    /// <summary>The map is loaded, and the round waits for the players.</summary>
    Gathering,
    Playing,
    Closed,
}

/// <summary>Singleton with what the systems of a match server share.</summary>
sealed class Room(MatchPlan plan, MatchContent content, NetworkServer network) : IComponent
{
    public MatchPlan Plan => plan;
    public MatchContent Content => content;
    public NetworkServer Network => network;
    public List<Seat> Seats { get; } = [];
    public RoomPhase Phase { get; set; }

    /// <summary>The exit code with which a tester has asked the server to end; null if nobody has.</summary>
    public int? ExitCode { get; set; }
    public int TeamSize { get; private set; } = 1;

    /// <summary>The analytics of the last round that was played to its end.</summary>
    public CoreAnalyticsData? Analytics { get; set; }

    /// <summary>The map of the current stage, in the message that tells clients of it.</summary>
    public Common.RPC.ChangeSceneNotify Scene { get; set; }

    /// <summary>Creates a seat for each invited player and guest. Parties are seated first, so that their members share
    /// a team; single players fill the gaps.</summary>
    public void CreateSeats(int teamSize)
    {
        TeamSize = teamSize;
        var parties = plan.Invitations.Where(player => player.Party > 0).GroupBy(player => player.Party);
        foreach (var party in parties.SelectMany(party => party.Chunk(teamSize)))
            AddToOneTeam(party);
        foreach (var player in plan.Invitations.Where(player => player.Party <= 0))
            AddToOneTeam([player]);
        for (var i = 0; i < plan.Guests; i++)
            AddToOneTeam([null]);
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

    /// <summary>Seats these players in the first team that has room for all of them.</summary>
    void AddToOneTeam(Invitation?[] players)
    {
        var team = 0;
        while (HumansIn(team) + players.Length > TeamSize)
            team++;
        Seats.AddRange(players.Select(player => new Seat(player, team)));
    }
}

/// <summary>Base of the systems that only a match server has, unlike the rules that all worlds share.</summary>
[RunsIn(WorldKind.Server)]
abstract class RoomSystem : SystemBase
{
    protected Room Room => World.Singleton<Room>();

    protected override void OnCreate() => Require<Room>();
}
