using JSBridge;
using JsTools;
using Kestro.Utils;
using Pexa.Meta.Models.Hero;
using Pexa.Meta.Models.Prestige;
using Pexa.Meta.State.Primitives;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<IReadOnlyDictionary<int, IHero>> Heroes = Of(value =>
        value.AsEntries(ReadHero).ToDictionary(hero => hero.Id)
    );
    public readonly IJsConverter<HeroSkinModel> SkinConverter = Of(value => new HeroSkinModel(value["Id"].AsInteger()));
    public readonly IJsConverter<HeroColorsModel> HeroColorsConverter = Of(ReadHeroColors);
    public readonly IJsConverter<HeroLevelUpSettings?> HeroLevelUpSettings = Of(value => value.AsOptional(ReadLevelUp));
    public readonly IJsConverter<PrestigeLevelBlockerModel> PrestigeLevelBlockerConverter = Of(ReadPrestigeBlocker);
    public readonly IJsConverter<PrestigeLevelRewardModel> PrestigeLevelRewardConverter = Of(
        value => new PrestigeLevelRewardModel(ReadLoot(value, "loot"))
    );
    public readonly IJsConverter<IReadOnlyDictionary<int, int>> HeroPrestigeShaders = ByNumber(ReadWholeNumber);

    static IHero ReadHero(string id, JsValue value) =>
        new HeroModel(
            id.AsInt(),
            value["alias"].AsString(),
            value["rarity"].AsInteger(),
            value["startLevel"].AsInteger(),
            value["maxLvl"].AsInteger(),
            value["icon"].AsString()
        );

    static HeroColorsModel ReadHeroColors(JsValue value) =>
        new(value["skinColors"].AsOptional(ReadInts) ?? [], value["hairColors"].AsOptional(ReadInts) ?? []);

    static HeroLevelUpSettings ReadLevelUp(JsValue value) =>
        new(value["price"].AsConverted(ReadCurrencies) ?? [], value["cards"].AsInteger());

    static PrestigeLevelBlockerModel ReadPrestigeBlocker(JsValue value) =>
        new(
            value["unlocked"].AsBoolean(),
            value["numberOfHeroesAlready"].AsInteger(),
            value["numberOfHeroesNeeded"].AsInteger()
        );
}
