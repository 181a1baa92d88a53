/*
 * Builds the popup that explains a banner's odds, as one flat list of poolable elements. Create
 * reads the banner's settings through the mediator and walks the text blocks in order, adding each
 * block's lines and, where the block asks for it, the drop table. The table turns each prize into
 * a holder whose name and colour come from VisualOf. The helpers are lazy iterators, but AddRange
 * runs them at once, so their queries are made before Create returns. The factory keeps nothing
 * between calls.
 */
using Pexa.Meta.Models.Gacha;
using Pexa.Meta.Models.Loot;
using Pexa.Meta.State.Helpers;
using CustomizationType = pexaDTO.CustomizationType;

namespace Pexa.Meta.PresentationModels;

public sealed record GachaDetailsDialogDataArgs(int BannerId);

public interface IGachaDetailsDialogDataFactory
{
    FullScreenPopupData Create(GachaDetailsDialogDataArgs args);
}

/// <summary>Creates the window with a banner's odds. They aren't computed here: the rule scripts write them, from
/// the table that the server rolls with.</summary>
public sealed class GachaDetailsDialogDataFactory(
    IMediator mediator,
    IItemSizeProvider sizes,
    IRewardCardModelFactory cards,
    IRewardDataFactory rewards,
    IReadOnlyStateContainer<Player> state,
    RarityConfig rarities,
    IHeroUnitsCollection heroes,
    ILocalizationProvider localization
) : IGachaDetailsDialogDataFactory
{
    const string HIDDEN_CARD_ALIAS = "hidden_cards";
    const float CONTAINER_SPACING = 24;
    const int PrizesInRow = 2;

    public FullScreenPopupData Create(GachaDetailsDialogDataArgs args)
    {
        var banner = mediator.Dispatch(new GachaQuery.GetGachaBannerVisualSettings(args.BannerId));
        var details = mediator.Dispatch(new GachaQuery.GetGachaBannerDetailsVisualSettings(args.BannerId));
        var elements = new List<IPoolablePresentationModel>();
        foreach (var block in details.Blocks ?? [])
        {
            elements.AddRange(CreateLines(block));
            // The table depends on the banner alone and not on the block, so it lands right below
            // the lines of the block that asks for it.
            if (block.ShowDrop)
                elements.AddRange(CreateDropTable(args.BannerId));
        }
        return new GachaDetailsDialogData(
            banner.TitleLabel.ToLabel(),
            new CommonCollectionModel(elements),
            details,
            state.State.GachaData.GetGachaById(args.BannerId)
        )
        {
            ArtImagePath = banner.ArtPath ?? "",
        };
    }

    /// <summary>
    /// The header travels with the line at index 0: three lines get the titles header, null, null.
    /// A block whose description is null or empty therefore yields nothing, not even its header.
    /// </summary>
    static IEnumerable<IPoolablePresentationModel> CreateLines(GachaDetailsBlockVisualSettings block) =>
        (block.Description ?? []).Select(
            (line, index) =>
                new GachaDetailsInfoPresentationModel(line.ToLabel(), index == 0 ? block.Header.ToLabel() : null)
        );

    IEnumerable<IPoolablePresentationModel> CreateDropTable(int bannerId)
    {
        // With no groups the iterator yields nothing at all, so the heading never stands above an
        // empty table.
        var groups = mediator.Dispatch(new GachaQuery.GetGachaBannerDetailsDrop(bannerId));
        if (groups.Count > 0)
            yield return new GachaProbabilitiesHeaderPresentationModel();
        foreach (var (header, prizes) in groups)
        {
            // The chance fills the placeholder in the group's text. A missing one becomes an empty
            // string, so the label still receives one argument.
            var text = new LabelModel(header.Alias.Alias, true, header.Alias.Color, [header.Chance ?? ""]);
            yield return new GachaRewardDropGroupHeaderPresentationModel(new(header.BackgroundColor, true, text));
            // Prizes without a reward drop out before the split into rows, so they leave no gap.
            // Five remaining prizes give rows of 2, 2 and 1.
            foreach (var row in (prizes ?? []).SelectMany(CreateHolder).Chunk(PrizesInRow))
                yield return new PoolableScrollContainerModel(row, sizes) { Spacing = CONTAINER_SPACING };
        }
    }

    /// <summary>Creates the element for a prize. Returns nothing for a prize without a reward.</summary>
    IEnumerable<IPoolablePresentationModel> CreateHolder(GachaDroppedItemReward prize) =>
        (prize.Reward == null ? [] : rewards.Create(prize.Reward))
            .Take(1)
            .Select(reward => new GachaRewardHolderPresentationModel(
                cards.CreateRoadmapReward(reward, hideCount: true, CardSizeType.Default),
                prize.IsHighChance,
                prize.IsClaimed,
                VisualOf(reward)
            ));

    /// <summary>
    /// The first matching arm wins, so the order matters: the arm for hidden cards has to precede
    /// the plain hero card arm, which matches any hero card and would give away the hero's name. A
    /// customization is named after its first id, so its list needs at least one. A reward that
    /// matches no arm is shown without a name.
    /// </summary>
    GachaRewardVisual VisualOf(RewardData reward) =>
        reward switch
        {
            { Currency: { } currency } => new(
                new LabelModel(
                    mediator.Dispatch(new CurrencyQuery.GetCurrencySettingsByType(currency.Type))?.Alias,
                    isAlias: true
                )
            ),
            { HeroShard: { } shard } => VisualOfHero(shard.HeroId),
            { HeroCard: not null, IsHidden: true } => new(LabelModel.Alias(HIDDEN_CARD_ALIAS)),
            { HeroCard: { } card } => VisualOfHero(card.HeroId),
            { ProfileCustomization: { } item } => VisualOfItem((CustomizationType)item.Type, item.Ids[0]),
            _ => new(Name: null),
        };

    /// <summary>
    /// The id is looked up without a fallback, so it has to be a key of the collection.
    /// </summary>
    GachaRewardVisual VisualOfHero(int id)
    {
        var hero = heroes.CollectionMap[id].StaticHeroModel;
        return WithRarityColor(hero.NameAlias, hero.Rarity);
    }

    /// <summary>
    /// Pickup skins, taunts and emojis have queries that return a rarity, so their names are
    /// coloured. Other types go through the profile preview and get a name without a colour; a new
    /// type with a rarity needs its own case here.
    /// </summary>
    GachaRewardVisual VisualOfItem(CustomizationType type, int id)
    {
        switch (type)
        {
            case CustomizationType.PickupSkin:
                var pickup = mediator.Dispatch(new CustomizationQuery.GetPickupById(id));
                return WithRarityColor(pickup.Alias, pickup.Rarity);
            case CustomizationType.Taunt:
                var taunt = mediator.Dispatch(new CustomizationQuery.GetTauntById(id));
                return WithRarityColor(taunt.Alias, taunt.Rarity);
            case CustomizationType.Emoji:
                var emoji = mediator.Dispatch(new CustomizationQuery.GetEmojiById(id));
                return WithRarityColor(emoji.Alias, emoji.Rarity);
            default:
                var preview = mediator.Dispatch(new ProfileQuery.GetProfilePreviewSingle(type, id));
                return new(LabelModel.FromLabelWithPlaceholderModel(preview.Alias, localization));
        }
    }

    /// <summary>
    /// Only heroes and the three customization types with a rarity pass through here. Currencies
    /// and hidden cards don't, which leaves their colour null.
    /// </summary>
    GachaRewardVisual WithRarityColor(string? alias, int rarity) =>
        new(new LabelModel(alias, isAlias: true), rarities.GetRaritySettings(rarity).MainColor);
}
