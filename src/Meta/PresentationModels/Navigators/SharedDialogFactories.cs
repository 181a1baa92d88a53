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

    /// <summary>The player chooses how many.</summary>
    FullScreenPopupData CreateBuyLevels();
}

public interface INewCharacterWindowDialogFactory
{
    FullScreenPopupData CreateDialog(int heroId, int activeHeroId, bool moreRewardsIncoming, AssetsChangeReason reason);
}
