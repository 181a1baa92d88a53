using Pexa.Meta.Models;
using Pexa.Meta.Models.Loot;
using CustomizationType = pexaDTO.CustomizationType;

namespace Pexa.Meta.PresentationModels;

public interface IRoadmapRewardLabelsFactory
{
    /// <summary>Creates the caption of a reward; null for points, which have none.</summary>
    ILabelModel? CreateLabel(RewardData reward);
}

public sealed class RoadmapRewardLabelsFactory(IMediator mediator, ILocalizationProvider localization)
    : IRoadmapRewardLabelsFactory
{
    public const string CURRENCY_ALIAS = "currency_ortell_path_reward";
    public const string HERO_SHARD_ALIAS = "hero_shard_ortell_path_reward";
    public const string HERO_CARD_ALIAS = "hero_card_ortell_path_reward";
    public const string HIDDEN_HERO_ALIAS = "hidden_hero_ortell_path_reward_count";

    public ILabelModel? CreateLabel(RewardData reward)
    {
        var amount = FormattableString.Invariant($"{reward.Amount()}");
        return reward switch
        {
            { Currency: { } currency } => LabelModel.Alias(CURRENCY_ALIAS, NameOf(currency), amount),
            { Type: RewardDataType.HeroShard } => LabelModel.Alias(HERO_SHARD_ALIAS, amount),
            { Type: RewardDataType.HeroCard, IsHidden: true } => LabelModel.Alias(HIDDEN_HERO_ALIAS, amount),
            { Type: RewardDataType.HeroCard } => LabelModel.Alias(HERO_CARD_ALIAS, amount),
            { ProfileCustomization: { } item } => NameOf((CustomizationType)item.Type, item.Ids[0]),
            _ => null,
        };
    }

    string NameOf(pexaDTO.Currency currency) =>
        mediator.Dispatch(new CurrencyQuery.GetCurrencySettingsByType(currency.Type))?.Alias is { } alias
            ? localization.Get(alias).Value
            : "";

    LabelModel? NameOf(CustomizationType type, int id) =>
        type switch
        {
            CustomizationType.Avatar or CustomizationType.Frame or CustomizationType.Bg =>
                LabelModel.FromLabelWithPlaceholderModel(
                    mediator.Dispatch(new ProfileQuery.GetProfilePreviewSingle(type, id)).Alias,
                    localization
                ),
            CustomizationType.PickupSkin => LabelModel.Alias(
                mediator.Dispatch(new CustomizationQuery.GetPickupById(id)).Alias
            ),
            CustomizationType.Taunt => LabelModel.Alias(
                mediator.Dispatch(new CustomizationQuery.GetTauntById(id)).Alias
            ),
            CustomizationType.Emoji => LabelModel.Alias(
                mediator.Dispatch(new CustomizationQuery.GetEmojiById(id)).Alias
            ),
            _ => throw new ArgumentOutOfRangeException(nameof(type), type, null),
        };
}
