/*
 * Changes heroes' shards, experience and prestige level, the chosen hero, and the prestige bar.
 * The base class turns the drop-down choice into a list of heroes and dispatches one command for
 * each, which the subclass builds in CommandFor. SetDependency has to run before that, because it
 * supplies the mediator and the texts. UpdateFormationCheat and the two prestige bar commands do
 * not use the base class and take their dependencies in the constructor.
 */
using Kestro.Localization;

namespace Pexa.Meta.Cheats;

/// <summary>Base for commands that affect one hero, or all heroes of their list.</summary>
public abstract class BaseHeroCheat(IHeroUnitsCollection heroes, bool offersUnlocked) : ConsoleCommand
{
    const string All = "All";

    [Variable("Hero name", Dropdown = nameof(GetHeroOptions))]
    public string heroName = "";

    ILocalizationProvider _texts = null!;

    protected IMediator Mediator { get; private set; } = null!;

    /// <summary>
    /// These heroes fill the drop-down list, and are the ones that "All" stands for. The subclass
    /// picks the filter through offersUnlocked.
    /// </summary>
    protected IEnumerable<IHeroUnitModel> Offered => heroes.GetFilteredCollection(offersUnlocked);

    /// <summary>The heroes among whom a single name is searched.</summary>
    protected virtual IEnumerable<IHeroUnitModel> Known => heroes.CollectionMap.Values;

    /// <summary>
    /// Must be called before Execute, and before Explain is asked about a hero, since both members
    /// are null until then. It spares the subclasses from passing these two through their
    /// constructors.
    /// </summary>
    public void SetDependency(IMediator mediator, ILocalizationProvider texts)
    {
        Mediator = mediator;
        _texts = texts;
    }

    /// <summary>
    /// "All" and the empty choice are not aliases, so they get no explanation.
    /// </summary>
    public override string? Explain(string choice) =>
        choice is All or "" ? null : LabelModel.Alias(choice).Resolve(_texts);

    public string[] GetHeroOptions() => [All, .. Offered.Select(hero => hero.StaticHeroModel.NameAlias)];

    public override void Execute()
    {
        // A single name is searched in Known, which may be wider than the list offered. Take(1)
        // keeps the first match only, and an unknown name gives an empty sequence, so that nothing
        // is dispatched.
        var chosen =
            heroName == All ? Offered : Known.Where(hero => hero.StaticHeroModel.NameAlias == heroName).Take(1);
        // The list is complete before the first dispatch, so a command that changes the collection
        // cannot disturb the enumeration.
        foreach (var hero in chosen.ToList())
            Mediator.Dispatch(CommandFor(hero)).Subscribe();
    }

    protected abstract IQueuedCommand CommandFor(IHeroUnitModel hero);
}

/// <summary>
/// Offers the heroes of the filter's locked side, but a name is still looked up in the whole
/// collection.
/// </summary>
[ExecutableCommand("User/AddHeroShards")]
public sealed class AddHeroShardsCheat(IHeroUnitsCollection heroes) : BaseHeroCheat(heroes, offersUnlocked: false)
{
    [Variable("Count")]
    public int count;

    protected override IQueuedCommand CommandFor(IHeroUnitModel hero) =>
        new CheatCommand.AddHeroShards(hero.StaticHeroModel, count);
}

[ExecutableCommand("User/AddHeroCards")]
public sealed class AddHeroCardsCheat(IHeroUnitsCollection heroes) : BaseHeroCheat(heroes, offersUnlocked: true)
{
    [Variable("Count")]
    public int count;

    /// <summary>
    /// CommandFor invokes DynamicHeroModel without a null check, so a single name is also
    /// restricted to the filtered heroes. A name outside them does nothing.
    /// </summary>
    protected override IEnumerable<IHeroUnitModel> Known => Offered;

    protected override IQueuedCommand CommandFor(IHeroUnitModel hero) =>
        new CheatCommand.AddHeroExperience(hero.DynamicHeroModel!().ToDto(), count);
}

[ExecutableCommand("User/SetPrestigeLevel")]
public sealed class SetHeroPrestigeLevelCheat(IHeroUnitsCollection heroes) : BaseHeroCheat(heroes, offersUnlocked: true)
{
    [Variable("level")]
    public int level;

    protected override IQueuedCommand CommandFor(IHeroUnitModel hero) =>
        new CheatCommand.CheatSetHeroPrestigeLevel(hero.HeroId, level);
}

[ExecutableCommand("User/UpdateFormationCheat")]
public sealed class UpdateFormationCheat(IMediator mediator, IHeroUnitsCollection heroes, ILocalizationProvider texts)
    : ConsoleCommand
{
    [Variable("Hero name", Dropdown = nameof(GetHeroOptions))]
    public string heroName = "";

    public override string? Explain(string choice) => choice == "" ? null : LabelModel.Alias(choice).Resolve(texts);

    public string[] GetHeroOptions() =>
        [.. heroes.GetFilteredCollection(unlocked: true).Select(hero => hero.StaticHeroModel.NameAlias)];

    public override void Execute()
    {
        // Searches the whole collection, not just the unlocked heroes of the drop-down list. If no
        // alias matches, nothing is dispatched.
        if (
            heroes.CollectionMap.Values.FirstOrDefault(hero => hero.StaticHeroModel.NameAlias == heroName) is { } chosen
        )
            mediator.Dispatch(new HeroCommand.ChooseHeroCommand(chosen.HeroId));
    }
}

[ExecutableCommand("User/RefreshPrestigeBar")]
public sealed class RefreshPrestigeBarCheat(IMediator mediator) : ConsoleCommand
{
    public override void Execute() => mediator.Dispatch(new CheatCommand.CheatRefreshPrestigeBar()).Subscribe();
}

[ExecutableCommand("User/SetPrestigeBarCheat")]
public sealed class SetPrestigeBarCheat(IMediator mediator) : ConsoleCommand
{
    [Variable("Prestige bar value")]
    public int Value = 1;

    public override void Execute() => mediator.Dispatch(new CheatCommand.CheatSetPrestigeBar(Value)).Subscribe();
}
