namespace Pexa.Meta.PresentationModels;

/// <summary>The offer to buy, for rubies, what a price is short of.</summary>
public interface IAdditionalCurrencyDialogFactory
{
    DialogData Create(
        int currencyType,
        int count,
        IEnumerable<pexaDTO.Currency> price,
        Action onBuy,
        string descriptionAlias
    );
}

public interface IFandraPassDialogFactory
{
    FullScreenPopupData CreatePurchase();

    /// <param name="level">The one to reach; without it the player chooses how many.</param>
    FullScreenPopupData CreateBuyLevels(int? level = null);
}

public interface INewCharacterWindowDialogFactory
{
    FullScreenPopupData CreateDialog(int heroId, int activeHeroId, bool moreRewardsIncoming, AssetsChangeReason reason);
}
