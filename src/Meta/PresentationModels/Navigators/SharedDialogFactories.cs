namespace Pexa.Meta.PresentationModels;

/// <summary>Creates the dialog that offers to buy missing currency for rubies.</summary>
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

    /// <param name="level">The level to reach; if null, the player chooses how many levels to buy.</param>
    FullScreenPopupData CreateBuyLevels(int? level = null);
}

public interface INewCharacterWindowDialogFactory
{
    FullScreenPopupData CreateDialog(int heroId, int activeHeroId, bool moreRewardsIncoming, AssetsChangeReason reason);
}
