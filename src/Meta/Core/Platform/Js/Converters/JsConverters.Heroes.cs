/*
 * Converts heroes, their skins and colours, and the rules for levels and prestige. The hero table
 * comes as one object whose property names are the hero numbers; the other converters each read a
 * single small object. Absent lists of colours or prices become empty ones, so users of those
 * models can loop over them without a check for null.
 */
using JSBridge;
using JsTools;
using static Pexa.Platform.Js.Converters.RuleShapes;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<IReadOnlyDictionary<int, IHero>> Heroes = new HeroesJsConverter();
    public readonly IJsConverter<HeroSkinModel> SkinConverter = new HeroSkinJsConverter();
    public readonly IJsConverter<HeroColorsModel> HeroColorsConverter = new HeroColorsJsConverter();
    public readonly IJsConverter<HeroLevelUpSettings?> HeroLevelUpSettings = new HeroLevelUpSettingsJsConverter();
    public readonly IJsConverter<PrestigeLevelBlockerModel> PrestigeLevelBlockerConverter =
        new PrestigeLevelBlockerJsConverter();
    public readonly IJsConverter<PrestigeLevelRewardModel> PrestigeLevelRewardConverter =
        new PrestigeLevelRewardJsConverter();
    public readonly IJsConverter<IReadOnlyDictionary<int, int>> HeroPrestigeShaders = ByNumber(Of(ReadWholeNumber));
}

/// <summary>
/// Heroes are keyed by their Id, so two names that give the same Id make ToDictionary throw, and
/// nothing here catches it.
/// </summary>
public sealed class HeroesJsConverter()
    : JsConverter<IReadOnlyDictionary<int, IHero>>(value => value.AsEntries(ReadHero).ToDictionary(hero => hero.Id))
{
    /// <summary>
    /// The number comes from the property name, not from the object: "12" is passed on as 12. The
    /// return type has to be IHero, because a dictionary of HeroModel can't stand in for
    /// IReadOnlyDictionary&lt;int, IHero&gt;.
    /// </summary>
    static IHero ReadHero(string id, JsValue value) =>
        new HeroModel(
            id.AsInt(),
            value["alias"].AsString(),
            value["rarity"].AsInteger(),
            value["startLevel"].AsInteger(),
            value["maxLvl"].AsInteger(),
            value["icon"].AsString()
        );
}

public sealed class HeroSkinJsConverter()
    : JsConverter<HeroSkinModel>(value => new HeroSkinModel(value["Id"].AsInteger()));

public sealed class HeroColorsJsConverter() : JsConverter<HeroColorsModel>(Read)
{
    internal static HeroColorsModel Read(JsValue value) =>
        new(value["skinColors"].AsOptional(ReadInts) ?? [], value["hairColors"].AsOptional(ReadInts) ?? []);
}

/// <summary>
/// Null as a whole means that there are no settings, while settings without a price get an empty
/// list. Callers must tell these two cases apart.
/// </summary>
public sealed class HeroLevelUpSettingsJsConverter()
    : JsConverter<HeroLevelUpSettings?>(value => value.AsOptional(Read))
{
    internal static HeroLevelUpSettings Read(JsValue value) =>
        new(value["price"].AsConverted(ReadCurrencies) ?? [], value["cards"].AsInteger());
}

public sealed class PrestigeLevelBlockerJsConverter() : JsConverter<PrestigeLevelBlockerModel>(Read)
{
    /// <summary>
    /// The count already reached comes before the count needed; both are integers, so a swap would
    /// go unnoticed by the compiler.
    /// </summary>
    internal static PrestigeLevelBlockerModel Read(JsValue value) =>
        new(
            value["unlocked"].AsBoolean(),
            value["numberOfHeroesAlready"].AsInteger(),
            value["numberOfHeroesNeeded"].AsInteger()
        );
}

public sealed class PrestigeLevelRewardJsConverter()
    : JsConverter<PrestigeLevelRewardModel>(value => new PrestigeLevelRewardModel(LootJsConverter.Read(value, "loot")));
