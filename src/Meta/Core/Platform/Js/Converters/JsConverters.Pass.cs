using JSBridge;
using JsTools;
using Pexa.Meta.Models.FandraPass;
using Pexa.Meta.Models.Loot;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<FandraPassVisualModel> FandraPassVisualConverter = Of(ReadPassVisual);
    public readonly IJsConverter<FandraPassRewards> FandraPassRewardsConvertor = Of(ReadPassRewards);
    public readonly IJsConverter<RewardsForBuyingLevelsResult> RewardsForBuyingLevelsConverter = Of(ReadBoughtLevels);
    public readonly IJsConverter<FandraPassInfiniteRewardSettings> FandraPassInfiniteRewardSettingsConverter = Of(
        ReadEndlessBoxSettings
    );
    public readonly IJsConverter<GetFandraPassInfiniteRewardResult> GetFandraPassInfiniteRewardResultConverter = Of(
        ReadEndlessBox
    );

    static FandraPassVisualModel ReadPassVisual(JsValue value) =>
        new(
            value["seasonName"].AsString(),
            value["bg"].AsString(),
            value["bgGradient"].AsConverted(ReadGradient),
            value["buyWindowBG"].AsString(),
            value["panel"].AsString(),
            value["panelAnimationSprite"].AsString(),
            value["hero"].AsInteger(),
            value["value"].AsInteger(),
            value["numberOfExtraLevels"].AsInteger(),
            value["discount"].AsString(),
            value["seasonNumber"].AsInteger()
        );

    static FandraPassRewards ReadPassRewards(JsValue value) =>
        new(value["free"].AsConverted(ReadRewardsByLevel) ?? [], value["paid"].AsConverted(ReadRewardsByLevel) ?? []);

    static RewardsForBuyingLevelsResult ReadBoughtLevels(JsValue value) =>
        new(
            ReadLoot(value, "combinedLoot"),
            value["hiddenRewards"].AsOptional(rewards => rewards.AsArrayOf(ReadReward))
        );

    static FandraPassInfiniteRewardSettings ReadEndlessBoxSettings(JsValue value) =>
        new(
            value["rewardsPerDay"].AsInteger(),
            value["schedule"].AsConverted(ReadSchedule)!,
            value["pointsNeeded"].AsInteger()
        );

    static GetFandraPassInfiniteRewardResult ReadEndlessBox(JsValue value) =>
        value.IsNull ? new(null, 0) : new(value["loot"].AsConverted(ReadLoot), value["newSeed"].AsInteger());
}
