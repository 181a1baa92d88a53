/*
 * Holds the menu state that tutorial conditions depend on. Screens write it through the setters,
 * and observers see it through read-only properties, so only this class changes the values. A
 * claimed reward is passed on as an event, because it is a moment and not a lasting state.
 */
using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.PresentationModels;

/// <summary>The tabs of the locker.</summary>
public enum CustomizationSection
{
    /// <summary>
    /// As the first value this is the enum's default, and so the section in effect until a screen
    /// reports another.
    /// </summary>
    Ortells,
    Pickups,
    Taunts,
    Emotions,
}

/// <summary>
/// Which module, tab and hero the player has open in the menus. The screens report it here, and the tutorials observe
/// it.
/// </summary>
public interface IMetaTutorialContext : IOpenModuleListener
{
    IReadOnlyReactiveProperty<CustomizationSection> CurrentSection { get; }
    IReadOnlyReactiveProperty<int> OrtellWindowSelectedHero { get; }
    IObservable<Unit> OnRoadmapRewardClaimed { get; }
    IReadOnlyReactiveProperty<ModuleName?> CurrentModule { get; }
    void SetSelectedLockerTab(CustomizationSection section);
    void SetHero(int heroId);
    void TriggerRoadmapRewardClaimed();
}

public sealed class MetaTutorialContext : IMetaTutorialContext
{
    readonly ReactiveProperty<CustomizationSection> _section = new();
    /// <summary>
    /// Holds 0 until a screen reports a hero.
    /// </summary>
    readonly ReactiveProperty<int> _hero = new();
    readonly ReactiveEvent<Unit> _onRoadmapRewardClaimed = new();
    readonly ReactiveProperty<ModuleName?> _module = new();

    public IReadOnlyReactiveProperty<CustomizationSection> CurrentSection => _section;
    public IReadOnlyReactiveProperty<int> OrtellWindowSelectedHero => _hero;
    public IObservable<Unit> OnRoadmapRewardClaimed => _onRoadmapRewardClaimed;
    public IReadOnlyReactiveProperty<ModuleName?> CurrentModule => _module;

    public void SetSelectedLockerTab(CustomizationSection section) => _section.Value = section;

    public void SetHero(int heroId) => _hero.Value = heroId;

    /// <summary>
    /// Null means that no module is open; a condition that waits for a certain module is then
    /// false.
    /// </summary>
    public void SetModule(ModuleName? name) => _module.Value = name;

    public void TriggerRoadmapRewardClaimed() => _onRoadmapRewardClaimed.Raise();
}
