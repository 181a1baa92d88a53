/*
 * Moves the player's progress in style points, quests, the pass and the tutorial, and changes the
 * test tag. AddQuestProgressOfType turns one quest type into a command for each open quest, while
 * the others dispatch a single command. SkipTutorialCheat and ChangeABTagCommand restart the game
 * from the subscription's callback, so the restart follows the result of the dispatch.
 */
namespace Pexa.Meta.Cheats;

[ExecutableCommand("User/AddStylePoints")]
public sealed class AddStylePointsCheat(IMediator mediator) : ConsoleCommand
{
    [Variable("Style points")]
    public int stylePoints;

    public override void Execute() => mediator.Dispatch(new CheatCommand.AddStylePoints(stylePoints)).Subscribe();
}

[ExecutableCommand("User/Add Quest progress")]
public sealed class AddQuestProgressCommand(IMediator mediator) : ConsoleCommand
{
    [Variable("ID")]
    public int id;

    [Variable("Progress")]
    public int progress;

    [Variable("MatchId")]
    public string matchId = "";

    public override void Execute() =>
        mediator.Dispatch(new CheatCommand.AddQuestProgress(id, progress, matchId)).Subscribe();
}

[ExecutableCommand("User/Add Quest Type progress")]
public sealed class AddQuestProgressOfType(IMediator mediator, IReadOnlyStateContainer<Player> player) : ConsoleCommand
{
    [Variable("Type")]
    public QuestType type;

    [Variable("Progress")]
    public int progress;

    public override void Execute()
    {
        // The ids are collected in a list before anything is dispatched, because added progress
        // may change the quest data that the query reads. Of three quests with one done, two ids
        // remain; if none is open, the command does nothing.
        var open = player
            .State.QuestData.GetQuests(type)
            .Where(quest => !quest.Done)
            .Select(quest => quest.Id)
            .ToList();
        // Each quest gets the full amount, not a share: with a progress of 5 and two open quests,
        // both get 5. The match id is left empty.
        foreach (var id in open)
            mediator.Dispatch(new CheatCommand.AddQuestProgress(id, progress, "")).Subscribe();
    }
}

[ExecutableCommand("User/AddFandraPassProgress")]
public sealed class AddFandraPassProgressCheat(IMediator mediator) : ConsoleCommand
{
    [Variable("Points")]
    public int Points;

    public override void Execute()
    {
        var loot = new pexaDTO.Loot();
        // The points travel as loot with a single entry. The entry stores its type as an integer,
        // hence the cast.
        loot.Points.Add(new pexaDTO.RoadmapPoints { Type = (int)RoadmapType.RM_FANDRA_PASS, Amount = Points });
        mediator
            .Dispatch(new CheatCommand.CheatLootCommand(loot, Pending: false, pexaDTO.AssetsChangeReason.Cheat))
            .Subscribe();
    }
}

[ExecutableCommand("User/SetPaidFandraPass")]
public sealed class PaidFandraPassCheat(IMediator mediator) : ConsoleCommand
{
    [Variable("Is Paid")]
    public bool IsPaid;

    public override void Execute() => mediator.Dispatch(new CheatCommand.SetPaidFandraPassCommand(IsPaid)).Subscribe();
}

[ExecutableCommand("User/SkipTutorial")]
public sealed class SkipTutorialCheat(IMediator mediator, IGameRestarter restarter) : ConsoleCommand
{
    /// <summary>
    /// Restarting directly after Dispatch could cut off the command, so the restart waits for a
    /// value from it. If the sequence ends without one, the game keeps running.
    /// </summary>
    public override void Execute() =>
        mediator.Dispatch(new CheatCommand.CheatSkipTutorial()).Subscribe(_ => restarter.Restart("SkipTutorialCheat"));
}

[ExecutableCommand("User/AddCoreTutorialProgress")]
public sealed class AddCoreTutorialProgress(IMediator mediator) : ConsoleCommand
{
    public override void Execute() => mediator.Dispatch(new TutorialCommand.IncrementFightTutorialStepCommand());
}

[ExecutableCommand("AB/ChangeABTestTag")]
public sealed class ChangeABTagCommand(IMediator mediator, IGameRestarter restarter) : ConsoleCommand
{
    [Variable("Tag")]
    public string Tag = "";

    /// <summary>
    /// The restart waits for a value here too, so the tag is handled before the game starts again.
    /// An empty tag is sent as it is.
    /// </summary>
    public override void Execute() =>
        mediator.Dispatch(new CheatCommand.ChangeAbTag(Tag)).Subscribe(_ => restarter.Restart("Change AB Tag"));
}
