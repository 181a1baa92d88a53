/*
 * Declares when each tutorial step is due and what happens on completion. The definitions are
 * built together on first use and then kept; their conditions observe the stored progress and the
 * menu context. Each tutorial after the first requires the one before it, which makes the chain
 * run in order. Done and Open are the building blocks for these conditions.
 */
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Models.Tutorial;
using Pexa.Meta.Platform;

namespace Pexa.Meta.PresentationModels;

public interface IMetaTutorialConditionProvider
{
    MetaTutorialConditionDefinition GetConditionDefinition(int id);
    bool HasDefinition(int id);

    /// <summary>The id of the last tutorial. When that one is completed, all are.</summary>
    int GetLastId();
}

/// <summary>
/// Defines the four tutorials, which follow each other: play, level up a hero, claim a reward of the roadmap, play
/// again. The arrows that go with their steps are the views in <c>content/views/tutorial</c>.
/// </summary>
public sealed class MetaTutorialPremadeConditionsProvider(
    IMetaTutorialProgressProvider progress,
    IMetaTutorialContext context,
    IMediator mediator,
    ITutorialStepAnalyticsLogMessenger? analytics = null
) : IMetaTutorialConditionProvider
{
    /// <summary>
    /// Serves both as the key of the final definition and as the id that stands for completing them
    /// all. A tutorial added at the end needs a new entry and a higher value here, while the
    /// present last one keeps the key 4.
    /// </summary>
    public const int LastId = 4;

    /// <summary>
    /// The first has no conditions, so its step is due from the start.
    /// </summary>
    Dictionary<int, MetaTutorialConditionDefinition> Tutorials =>
        field ??= new()
        {
            [1] = new MetaTutorialConditionDefinition().AddConditions(0),
            [2] = LevelUp(),
            [3] = RoadmapClaim(),
            [LastId] = new MetaTutorialConditionDefinition().AddConditions(0, Done(3)),
        };

    MetaTutorialInfoModel Info => mediator.Dispatch(new TutorialQuery.GetMetaTutorialInfo());

    /// <summary>
    /// Throws for an unknown id; HasDefinition tells beforehand.
    /// </summary>
    public MetaTutorialConditionDefinition GetConditionDefinition(int id) => Tutorials[id];

    public bool HasDefinition(int id) => Tutorials.ContainsKey(id);

    public int GetLastId() => LastId;

    /// <summary>
    /// Step 0 leads from the lobby; the others apply in the locker. Steps 1 and 2 exclude each
    /// other: if the hero to level up is 7, selecting 7 makes step 1 due and any other hero step 2.
    /// Step 3 depends on the tab alone, so it can be due along with either.
    /// </summary>
    MetaTutorialConditionDefinition LevelUp()
    {
        // Fixed when the definitions are built, unlike the availability below, which is queried
        // anew on each subscription.
        var hero = Info.HeroId;
        var canLevelUp = Observable.Defer(() => Observable.Return(Info.Available));
        var inLocker = Open(ModuleName.Customization);
        return new MetaTutorialConditionDefinition(() => analytics?.SendLogs(TutorialStepLogName.Upgrade))
            .AddConditions(0, Open(ModuleName.Lobby), canLevelUp, Done(1))
            .AddConditions(1, inLocker, context.OrtellWindowSelectedHero.Select(id => id == hero), Done(1))
            .AddConditions(2, inLocker, context.OrtellWindowSelectedHero.Select(id => id != hero), Done(1))
            .AddConditions(
                3,
                inLocker,
                context.CurrentSection.Select(tab => tab != CustomizationSection.Ortells),
                Done(1)
            );
    }

    /// <summary>
    /// Steps 0 and 2 are due in any module, step 1 only while the roadmap is open. This is the only
    /// tutorial here with a completion trigger.
    /// </summary>
    MetaTutorialConditionDefinition RoadmapClaim() =>
        new MetaTutorialConditionDefinition(() => analytics?.SendLogs(TutorialStepLogName.RoadmapClaim))
            .AddConditions(0, Done(2))
            .AddConditions(1, Done(2), Open(ModuleName.Roadmap))
            .AddConditions(2, Done(2))
            .AddCompletionTriggers(context.OnRoadmapRewardClaimed);

    IObservable<bool> Done(int id) => progress.ObserveCompletion(id);

    IObservable<bool> Open(ModuleName module) => context.CurrentModule.Select(open => open == module);
}
