/*
 * Turns the script results for the season pass into models: its look, its free and paid rewards,
 * the rewards for bought levels and the infinite reward. Each converter class gives its static
 * Read to the base class, so the public fields and any direct call of Read run the same code.
 * Nested loot, gradients and schedules are left to the converters that own those formats.
 */
using JSBridge;
using JsTools;
using static Pexa.Platform.Js.Converters.RuleShapes;

namespace Pexa.Platform.Js.Converters;

public sealed partial class JsConverters
{
    public readonly IJsConverter<FandraPassVisualModel> FandraPassVisualConverter = new FandraPassVisualJsConverter();
    public readonly IJsConverter<FandraPassRewards> FandraPassRewardsConvertor = new FandraPassRewardsJsConvertor();
    public readonly IJsConverter<RewardsForBuyingLevelsResult> RewardsForBuyingLevelsConverter =
        new RewardsForBuyingLevelsConverter();
    public readonly IJsConverter<FandraPassInfiniteRewardSettings> FandraPassInfiniteRewardSettingsConverter =
        new FandraPassInfiniteRewardSettingsJsConverter();
    public readonly IJsConverter<GetFandraPassInfiniteRewardResult> GetFandraPassInfiniteRewardResultConverter =
        new GetFandraPassInfiniteRewardResultConverter();
}

public sealed class FandraPassVisualJsConverter() : JsConverter<FandraPassVisualModel>(Read)
{
    internal static FandraPassVisualModel Read(JsValue value) =>
        new(
            value["seasonName"].AsString(),
            value["bg"].AsString(),
            value["bgGradient"].AsConverted(GradientConverter.Read),
            value["buyWindowBG"].AsString(),
            value["panel"].AsString(),
            value["panelAnimationSprite"].AsString(),
            value["hero"].AsInteger(),
            value["value"].AsInteger(),
            value["numberOfExtraLevels"].AsInteger(),
            value["discount"].AsString(),
            value["seasonNumber"].AsInteger()
        );
}

public sealed class FandraPassRewardsJsConvertor() : JsConverter<FandraPassRewards>(Read)
{
    /// <summary>
    /// Each track falls back to an empty dictionary on its own, so a null "paid" still leaves the
    /// "free" rewards readable and neither track reaches the model as null.
    /// </summary>
    internal static FandraPassRewards Read(JsValue value) =>
        new(value["free"].AsConverted(ReadRewardsByLevel) ?? [], value["paid"].AsConverted(ReadRewardsByLevel) ?? []);
}

public sealed class RewardsForBuyingLevelsConverter() : JsConverter<RewardsForBuyingLevelsResult>(Read)
{
    /// <summary>
    /// The loot becomes empty loot when it is null, but hiddenRewards has no such fallback: null
    /// here means there was no list, which differs from a list with no entries.
    /// </summary>
    internal static RewardsForBuyingLevelsResult Read(JsValue value) =>
        new(
            LootJsConverter.Read(value, "combinedLoot"),
            value["hiddenRewards"].AsOptional(rewards => rewards.AsArrayOf(RewardResultJsConverter.Read))
        );
}

public sealed class FandraPassInfiniteRewardSettingsJsConverter() : JsConverter<FandraPassInfiniteRewardSettings>(Read)
{
    internal static FandraPassInfiniteRewardSettings Read(JsValue value) =>
        new(
            value["rewardsPerDay"].AsInteger(),
            value["schedule"].AsConverted(ScheduleConverter.Read)!,
            value["pointsNeeded"].AsInteger()
        );
}

public sealed class GetFandraPassInfiniteRewardResultConverter() : JsConverter<GetFandraPassInfiniteRewardResult>(Read)
{
    /// <summary>
    /// A null result is answered before any property is read, with no loot and seed 0. The test is
    /// for null only, not for undefined.
    /// </summary>
    internal static GetFandraPassInfiniteRewardResult Read(JsValue value) =>
        value.IsNull
            ? new(null, 0)
            : new(value["loot"].AsConverted(LootJsConverter.Read), value["newSeed"].AsInteger());
}
