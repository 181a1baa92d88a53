using Pexa.Common.Requests;
using Pexa.Common.Score;
using Pexa.Common.Team;
using Pexa.Common.WinConditions;
using Pexa.Utils.Extensions;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Singleton with the result of the round, for the scenes that follow it. The receiver uses the same list of
/// teams.</summary>
public sealed class RoundResultUpdateSystemState : IComponent
{
    public List<TeamModel> Teams { get; } = new(16);
    public int TeamToPass { get; set; }
    public bool IsCoop { get; set; }
    public int Round { get; set; }
}

/// <summary>Groups the players by team for the result of the round. A blitz is ranked once, at its end. Other rounds
/// are updated all the time, with the winners first.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class RoundResultUpdateSystem : HudFeed<RoundResultUIEventReceiver>
{
    readonly RoundResultUpdateSystemState _result = new();

    /// <summary>The players of each team in <see cref="_teams"/>, by index. Further lists are kept to be
    /// reused.</summary>
    readonly List<List<RoundResultPlayerModel>> _members = [];
    readonly List<Entity> _teams = [];

    /// <summary>Last scores of each team during play. The scene after the round has no rules from which to compute
    /// them.</summary>
    readonly Dictionary<Entity, UIScoreInfoData> _standings = new(16);
    readonly Comparison<TeamModel> _byResult;
    LeaderboardEventReceiver? _leaderboard;
    BattleInfoEventReceiver? _battleInfo;
    Query _players = null!;
    bool _isRoundOver;

    public RoundResultUpdateSystem() => _byResult = CompareResults;

    protected override void OnConnected()
    {
        _leaderboard = World.FindSceneObject<LeaderboardEventReceiver>();
        _battleInfo = World.FindSceneObject<BattleInfoEventReceiver>();
        _players = Query().All<WinnerTag, DroppedTag, Name, Skin>().All<Identity, TeamLink>();
        Require<GameFlowData>();
        Require(_players, "a player");
        World.Create(_result);
    }

    protected override void OnUpdate()
    {
        var isBlitz = _battleInfo?.GameMode == CoreUiGameMode.Blitz;
        if (isBlitz && !IsRoundJustOver())
            return;
        var flow = World.Singleton<GameFlowData>();
        GatherTeams(flow.Round);
        RememberStandings();
        _result.Teams.Clear();
        _result.IsCoop = flow.RoundCtx.TeamSize > 1;
        _result.Round = flow.Round;
        _result.TeamToPass = isBlitz ? flow.RoundCtx.TeamsToPass : 1;
        var hasWinner = isBlitz ? ListByRank() : ListWinnersFirst();
        Receiver.UpdateRoundResultPlayers(_result.Teams, _result.IsCoop, _result.TeamToPass, hasWinner);
    }

    /// <summary>Returns true while the round is over and for one frame longer. The client's flow moves on in the same
    /// frame in which it learns the winner.</summary>
    bool IsRoundJustOver()
    {
        var wasOver = _isRoundOver;
        _isRoundOver = World.TrySingleton(out ClientFlowState client) && client.State == State.RoundIsOver;
        return _isRoundOver || wasOver;
    }

    /// <summary>Groups the players by team, without those who dropped out in earlier rounds.</summary>
    void GatherTeams(int round)
    {
        _teams.Clear();
        foreach (var row in _players)
        {
            var dropped = row.Get<DroppedTag>();
            if (dropped.IsDropped && dropped.Round != round)
                continue;
            var winner = row.Get<WinnerTag>();
            World.TryGet(row.Entity, out SocialProfile profile);
            var player = new RoundResultPlayerModel(
                row.Get<Name>().Value,
                row.Get<Identity>(),
                winner.IsWinner,
                dropped.IsDropped,
                dropped.Round,
                row.IsEnabled<OwnedLocally>(),
                winner.Tick,
                row.Get<Skin>(),
                profile
            );
            MembersOf(row.Get<TeamLink>().Team).Add(player);
        }
    }

    List<RoundResultPlayerModel> MembersOf(Entity team)
    {
        var index = _teams.IndexOf(team);
        if (index >= 0)
            return _members[index];
        if (_members.Count == _teams.Count)
            _members.Add(new List<RoundResultPlayerModel>(2));
        var members = _members[_teams.Count];
        members.Clear();
        _teams.Add(team);
        return members;
    }

    bool ListByRank()
    {
        var scores = World.TryBuffer<ScoreStorageComponent>(World.SingletonEntity<ScoreStorageComponent>());
        var holder = World.SingletonEntity<Ranking>();
        var ranking = World.AddBuffer<Ranking>(holder.IsNull ? World.Create() : holder);
        new CalculatedRankingTrait(World).UpdateRankingBuffer(scores, ranking);
        foreach (var entry in ranking)
            if (_teams.Contains(entry.Team))
                _result.Teams.Add(CreateModel(entry));

        // Teams without a stored score have no rank. They share a place behind all that pass, so that their heroes are on the
        // stage, too, but never on the podium.
        var lastPlace = Math.Max(_result.Teams.Count, _result.TeamToPass) + 1;
        foreach (var team in _teams)
            if (World.TryGet(team, out Identity identity) && identity.ID >= scores.Length)
                _result.Teams.Add(
                    CreateModel(
                        new Ranking
                        {
                            Place = lastPlace,
                            Team = team,
                            TeamId = identity.ID,
                        }
                    )
                );
        return _result.Teams.Exists(team => team.HasWinner);
    }

    bool ListWinnersFirst()
    {
        foreach (var team in _teams)
            _result.Teams.Add(CreateModel(new Ranking { Team = team }));
        _result.Teams.Sort(_byResult);
        return _result.Teams is [{ HasWinner: true }, ..];
    }

    void RememberStandings()
    {
        World.TrySingleton(out ClientFlowState client);
        if (client.State is not (State.Game or State.RoundIsOver) || !World.HasSingleton<WinConditionsData>())
            return;
        var standings = new RoundStandings(World);
        foreach (var row in _players)
            _standings[row.Get<TeamLink>().Team] = standings.Of(row.Entity);
    }

    /// <summary>Compares teams: winners come first, in the order in which they won, then the others by their
    /// score.</summary>
    int CompareResults(TeamModel a, TeamModel b)
    {
        if (a.HasWinner != b.HasWinner)
            return a.HasWinner ? -1 : 1;
        if (a.HasWinner && a.Players[0].WinnerTick != b.Players[0].WinnerTick)
            return a.Players[0].WinnerTick.Index.CompareTo(b.Players[0].WinnerTick.Index);
        var byStanding = _standings
            .GetValueOrDefault(b.Ranking.Team)
            .CompareTo(_standings.GetValueOrDefault(a.Ranking.Team));
        return byStanding != 0 ? byStanding : a.Ranking.Team.Index.CompareTo(b.Ranking.Team.Index);
    }

    TeamModel CreateModel(in Ranking ranking)
    {
        var members = MembersOf(ranking.Team);
        World.TryGet(ranking.Team, out Name name);
        var color = World.Has<TeamInfo>(ranking.Team) ? ColorOnLeaderboard(name.Value) : Color.White;
        var isLocal = members.Exists(player => player.IsLocalPlayer);
        return new TeamModel(new BaseTeamInfo(name.Value.Text, color, isLocal), members, ranking);
    }

    Color ColorOnLeaderboard(FixedString64 name)
    {
        var records = _leaderboard?.LeaderboardRecords;
        for (var i = 0; i < records?.Count; i++)
            if (records[i].Name.Name == name)
                return records[i].Name.Color;
        return Color.White;
    }
}
