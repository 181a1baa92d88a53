/*
 * On each update until the game is over, events of players who left or returned first switch bot
 * control on or off. Then each bot still in the game gets its character and its permission to act,
 * and bots that stand in for no real player also get score limits. Tag changes go through a
 * command buffer that is played back between these two parts, so the bot query already sees them.
 * BehaviorTreeManager holds the bots by player entity, and BotTag.State records the last decision
 * for each. About once a second, bots whose player entity is gone are destroyed.
 */
using Pexa.Utils.Logging;

namespace Pexa.Server.Bot.Systems;

/// <summary>Keeps a behaviour tree for each player that a bot controls, decides when the bot may act, and limits its
/// score. When a player leaves the game, a bot takes over the character; when the player returns, they get it
/// back.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<SimulationGroup>]
[After<CharacterCreateSystem>, Before<PredictedGroup>]
public sealed class UpdateBotsSystem : SystemBase
{
    /// <summary>In seconds.</summary>
    const double HowOftenToCleanOutdatedBots = 1;

    readonly List<Entity> _botsToDelete = [];
    double _lastTimeOutdatedBotsWereCleaned;
    Query _bots = null!,
        _humans = null!;

    protected override void OnCreate()
    {
        // OnUpdate reads GameFlowData and BehaviorTreeManager as singletons without checking for
        // them, so both have to be required here. BotScoreSettings is left out because InitBots
        // copes without it.
        Require<BotsEnabled>();
        Require<GameFlowData>();
        Require<NetworkTime>();
        Require<BehaviorTreeManager>();
        _bots = Query()
            .All<BotTag, ScorePolicy>()
            .All<WinnerTag, DroppedTag>()
            .All<MetaPlayerId, ReadyToPlay, CharacterLink>();
        // A player under bot control carries BotTag, so that score doesn't count when
        // GetScoreCapForBots looks for the lowest human one.
        _humans = Query().All<PlayerTag, MetaPlayerId>().None<BotTag>();
    }

    protected override void OnUpdate()
    {
        var flow = World.Singleton<GameFlowData>();
        if (flow.CurrentState == GameFlowState.GameIsOver)
            return;
        var btm = World.Singleton<BehaviorTreeManager>();
        // Repeated on each update spent in either state, not just on entering it.
        if (flow.CurrentState is GameFlowState.Startup or GameFlowState.RoundIsOver)
            btm.RatingProvider.ResetCheats();
        // Has to come before InitBots, so that a player who has just left can get a bot in the
        // same update, and one who has just returned isn't given a new one.
        CheckingPlayersUnderBotControl(btm);
        if (InitBots(btm, flow))
            CheckAndDeleteOutdatedBots(btm);
    }

    void CheckingPlayersUnderBotControl(BehaviorTreeManager btm)
    {
        using var commands = World.NewCommands();
        // If a player under bot control has both events in one update, the removal of the tag is
        // recorded before the addition, so a bot stays in control.
        DisablingBotsForReturningPlayers(btm, commands);
        EnablingBotsForDisconnectedPlayers(commands);
        commands.Playback();
    }

    void DisablingBotsForReturningPlayers(BehaviorTreeManager btm, CommandBuffer commands)
    {
        foreach (var row in Query<PlayerInGameEvent>())
        {
            var player = row.Get<PlayerInGameEvent>().PlayerEntity;
            var id = row.Get<PlayerInGameEvent>().PlayerId;
            World.Log($"[Bot] PlayerInGameEvent #{id}");
            // A player without BotTag is left alone, so an ordinary entry into the game doesn't
            // clear the character's input.
            if (!World.Has<BotTag>(player))
                continue;
            commands.Remove<BotTag>(player);
            SetBotTagEnableableComponent(player, false, commands);
            btm.DestroyBot(player);
            ResetPlayer(player);
            World.Log($"[Bot] Disabling bot control of player #{id} ({player} {NameOf(player)})");
        }
    }

    void EnablingBotsForDisconnectedPlayers(CommandBuffer commands)
    {
        foreach (var row in Query<PlayerOutOfGameEvent>())
        {
            var player = row.Get<PlayerOutOfGameEvent>().PlayerEntity;
            var id = row.Get<PlayerOutOfGameEvent>().PlayerId;
            World.Log($"[Bot] PlayerOutOfGameEvent #{id}");
            if (!World.Exists(player) || HasFinishedRound(player))
                continue;
            commands.Add(player, new BotTag());
            SetBotTagEnableableComponent(player, true, commands);
            commands.Set(player, new ConnectionLink());
            ResetPlayer(player);
            World.Log($"[Bot] Replaced player #{id} ({player}, {NameOf(player)}) with bot");
        }
    }

    /// <summary>
    /// One of the three results is enough to keep a bot from taking over. A player that lacks a tag
    /// counts as not having that result.
    /// </summary>
    bool HasFinishedRound(Entity player) =>
        World.TryGet(player, out DroppedTag dropped) && dropped.IsDropped
        || World.TryGet(player, out WinnerTag winner) && winner.IsWinner
        || World.TryGet(player, out PassedTag passed) && passed.IsPassed;

    string NameOf(Entity player) => World.TryGet(player, out Name name) ? name.Value.Text : "";

    void SetBotTagEnableableComponent(Entity player, bool enabled, CommandBuffer commands)
    {
        // The tag to switch sits on the character, not on the player. Without a link to an entity
        // with CharacterTag, nothing is recorded.
        if (World.TryGet(player, out CharacterLink link) && World.Has<CharacterTag>(link.CharacterEntity))
            commands.SetEnabled<AIControlledTag>(link.CharacterEntity, enabled);
    }

    /// <summary>Drops the remaining commands of whoever controlled the character before.</summary>
    void ResetPlayer(Entity player)
    {
        if (
            World.TryGet(player, out CharacterLink link)
            && World.TryBuffer<Input>(link.CharacterEntity) is { Exists: true } commands
        )
            commands.Clear();
    }

    /// <summary>Updates all bots. Returns false if the rules for their scores are missing, in which case there are no
    /// bots.</summary>
    bool InitBots(BehaviorTreeManager btm, in GameFlowData flow)
    {
        // Returning false also makes OnUpdate skip the clean-up.
        if (!World.TrySingleton(out BotScoreSettings settings))
            return false;
        var cap = GetScoreCapForBots(settings);
        foreach (var row in _bots)
        {
            ref var tag = ref row.Get<BotTag>();
            // Once a dropped player's tree has been destroyed below, this check keeps
            // GetOrInstantiateBot from building it again on the next update.
            if (tag.State == BotState.Dropped)
                continue;
            if (row.Get<DroppedTag>().IsDropped)
            {
                tag.State = BotState.Dropped;
                btm.DestroyBot(row.Entity);
                continue;
            }
            var id = row.Get<MetaPlayerId>();
            var bot = btm.GetOrInstantiateBot(row.Entity);
            bot.CharacterEntity = row.Get<CharacterLink>().CharacterEntity;
            // An inactive bot keeps its tree and is only held back. In the Prepare state, for
            // example, a ready bot with IsRealPlayer set stays inactive while a ready one without
            // it acts; in the next state both may act.
            bot.IsActive =
                World.Exists(bot.CharacterEntity) && BotActivityIsAllowed(flow, id, row.Get<ReadyToPlay>().Value);
            tag.State = bot.IsActive ? BotState.Active : BotState.Inactive;
            // A bot that stands in for a real player keeps the policy it has, and so does a
            // winner.
            if (!id.IsRealPlayer && !row.Get<WinnerTag>().IsWinner)
                SetupBotScorePolicy(ref row.Get<ScorePolicy>(), flow, settings, cap);
        }
        return true;
    }

    /// <summary>Whether a bot may act. Before the start, bots that stand in for a real player wait.</summary>
    public static bool BotActivityIsAllowed(in GameFlowData flow, MetaPlayerId id, bool ready) =>
        ready && (flow.CurrentState != GameFlowState.Prepare || !id.IsRealPlayer);

    /// <summary>Returns the lowest score above 0 of a human player, which bots must stay below; at least 1, which keeps
    /// the bots at 0.</summary>
    int GetScoreCapForBots(in BotScoreSettings settings)
    {
        // This 0 isn't used as a limit, since SetupBotScorePolicy applies the cap only under the
        // same setting.
        if (!settings.PreventBotsExceedPlayerScore)
            return 0;
        var scores = World.TryBuffer<ScoreStorageComponent>(World.SingletonEntity<ScoreStorageComponent>());
        // The maximum marks that no positive score has been found. Scores of 0, 7 and 4 give 4; if
        // all are 0, or there is no score buffer, the result is 1.
        var lowest = int.MaxValue;
        if (scores.Exists)
            foreach (var row in _humans)
                if (scores.GetScore(World, row.Entity).score is > 0 and var score)
                    lowest = Math.Min(lowest, score);
        return lowest == int.MaxValue ? 1 : lowest;
    }

    /// <summary>
    /// Runs again on each update with its last result still in the policy, so repeating it must not
    /// change the outcome. That is why the multiplier is assigned and not multiplied in.
    /// </summary>
    public static void SetupBotScorePolicy(
        ref ScorePolicy policy,
        in GameFlowData flow,
        in BotScoreSettings settings,
        int cap
    )
    {
        if (!flow.RoundCtx.AllRealPlayerPassed)
            policy.Limit = settings.ScoreLimitBeforePlayersPassed;
        else
        {
            policy.Multiplier = settings.ScoreMultiplierAfterAllPlayersPassed;
            // Lifts only the limit that the first branch has set. With a setting of 5, a limit of
            // 5 becomes 0, while a limit of 8 from elsewhere stays.
            if (policy.Limit == settings.ScoreLimitBeforePlayersPassed)
                policy.Limit = 0;
        }
        policy.IgnorePenalty = settings.IgnoreScorePenalty;
        // Comes last because the cap replaces whatever limit was chosen above, both before and
        // after the real players have passed.
        if (settings.PreventBotsExceedPlayerScore)
            policy.Limit = cap;
    }

    void CheckAndDeleteOutdatedBots(BehaviorTreeManager btm)
    {
        // With the last clean-up at 10 seconds, an update at 10.9 returns here and one at 11 goes
        // on.
        if (Elapsed - _lastTimeOutdatedBotsWereCleaned < HowOftenToCleanOutdatedBots)
            return;
        _lastTimeOutdatedBotsWereCleaned = Elapsed;
        _botsToDelete.Clear();
        // Entities are collected first, so that DestroyBot doesn't run while ActiveBehaviors is
        // being enumerated.
        foreach (var bot in btm.ActiveBehaviors)
            if (!World.Exists(bot.PlayerEntity))
                _botsToDelete.Add(bot.PlayerEntity);
        foreach (var player in _botsToDelete)
            btm.DestroyBot(player);
    }
}
