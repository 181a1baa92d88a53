/*
 * Carries out the cheats that change how players stand in a round: points, the states won, dropped
 * or playing, and race checkpoints. States are set for whole teams through SetStateOfTeam, while
 * points are requested per player and checkpoints are written to the character. StateOf derives
 * the state from DroppedTag and WinnerTag, so filters that use it see changes made earlier in the
 * same cheat.
 */
namespace Pexa.Common.RPC.Cheats;

public sealed partial class MatchCheatSystem
{
    void ReadRoundCheats()
    {
        Read<AddScoreRpcRequest>(AddScore);
        Read<SetPlayerStateRpcRequest>(SetState);
        Read<CompleteCheckpointRpcRequest>(cheat => Complete(PlayerWith(cheat.PlayerId), cheat.CheckpointNumber));
        Read<CompleteCheckpointForAllRpcRequest>(cheat =>
            Players().ForEach(player => Complete(player, cheat.CheckpointNumber))
        );
    }

    void AddScore(AddScoreRpcRequest cheat)
    {
        if (World.Has<PlayerTag>(cheat.Player))
            World.Create(new AddScoreRequest { Player = cheat.Player, Score = cheat.Score });

        var others = Players().Where(player => player != cheat.Player && IsPlaying(player));
        foreach (var (index, player) in others.Take(cheat.ForFirstNPlayer).Index())
        {
            // The deduction grows by MinusX per player and then stays level. With Score 100,
            // MinusX 10 and DoMinusXForFirstN 2, the others get 90, 80, 80 and so on; with
            // DoMinusXForFirstN 0 they get the full 100.
            var steps = Math.Clamp(cheat.DoMinusXForFirstN, 0, index + 1);
            World.Create(new AddScoreRequest { Player = player, Score = cheat.Score - steps * cheat.MinusX });
        }
    }

    void SetState(SetPlayerStateRpcRequest cheat)
    {
        if (World.Has<PlayerTag>(cheat.Player))
            SetStateOfTeam(cheat.Player, cheat.PlayerState);

        // The list is filtered while it is iterated, so the other members of a team that has just been changed are not
        // counted again.
        var others = Players().Where(player => StateOf(player) != cheat.PlayerState && IsAffected(player, cheat));
        foreach (var player in others.Take(cheat.First))
            SetStateOfTeam(player, cheat.PlayerState);
    }

    /// <summary>
    /// Players who have won or dropped are changed only back to Playing, so a cheat that makes
    /// winners doesn't pick dropped players. With OnlyBots, one human in the team excludes it.
    /// </summary>
    bool IsAffected(Entity player, in SetPlayerStateRpcRequest cheat) =>
        (cheat.PlayerState == PlayerState.Playing || IsPlaying(player))
        && (!cheat.OnlyBots || TeamOf(player).TrueForAll(World.Has<BotTag>));

    /// <summary>Sets the state of all members of a team, because teams pass or fail as a whole.</summary>
    void SetStateOfTeam(Entity member, PlayerState state)
    {
        var isWinner = state == PlayerState.Winner;
        var tick = isWinner ? Now : default;
        foreach (var player in TeamOf(member))
        {
            World.Set(player, new WinnerTag { IsWinner = isWinner, Tick = tick });
            World.Set(player, new PassedTag { IsPassed = isWinner, Tick = tick });
            World
                .Get<DroppedTag>(player)
                .SetDropped(state == PlayerState.Dropped, World.Singleton<GameFlowData>().Round);
        }

        if (isWinner)
            LeadByScore(member);
        // Players who return to the round may have no character, so this requests one for those
        // who lack it.
        if (state == PlayerState.Playing)
            RequestUtility.NewSimulation(World, new CreateCharacterForPlayersWithoutThem());
    }

    /// <summary>Gives a player's team the best score if the round is decided by scores, because its results are sorted
    /// by them.</summary>
    void LeadByScore(Entity player)
    {
        if (
            !World.TrySingleton(out WinConditionsData conditions)
            || !conditions.WinConditions.HaveCondition(WinConditionType.Score_Top_N_After_Time)
            || !ScoreExtension.TryGetTeamId(World, player, out var team)
        )
            return;
        var scores = World.SingletonBuffer<ScoreStorageComponent>();
        if (team >= scores.Length)
            scores.Resize(team + 1);
        // Starting at 0 gives the team at least 1 point even if no other team has scored. If the
        // others have 7 and 12, it is raised to 13, but a score of 20 stays.
        var best = 0;
        for (var other = 0; other < scores.Length; other++)
            if (other != team)
                best = Math.Max(best, scores[other].score);
        scores[team].score = Math.Max(scores[team].score, best + 1);
    }

    /// <summary>
    /// The member is compared directly too, so that it is included even if it has no teammates.
    /// </summary>
    List<Entity> TeamOf(Entity member) =>
        Players().FindAll(player => player == member || TeamExtension.ArePlayersTeammates(World, player, member));

    /// <summary>
    /// The dropped state is tested first, so it wins if both tags are set.
    /// </summary>
    PlayerState StateOf(Entity player) =>
        World.Get<DroppedTag>(player).IsDropped ? PlayerState.Dropped
        : World.Get<WinnerTag>(player).IsWinner ? PlayerState.Winner
        : PlayerState.Playing;

    bool IsPlaying(Entity player) => StateOf(player) == PlayerState.Playing;

    void Complete(Entity player, int checkpoint)
    {
        var character = CharacterOf(player);
        if (character.IsNull || !World.TrySingleton(out RaceCheckpointParent track))
            return;

        ref var reached = ref World.Get<RaceCheckpointReachComponent>(character);
        // On a track with 12 checkpoints, 30 becomes 12 and -1 becomes 0, which means that none
        // has been reached.
        reached.Checkpoint = Math.Clamp(checkpoint, 0, track.CheckpointCount);
        reached.IsReached = reached.Checkpoint > 0;
        World.Add(player, new LastCheckpointTime { ReachTime = Now });
    }
}
