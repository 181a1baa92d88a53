/*
 * Defines the data of the purchase confirmations, which come in two families. The smaller dialogs
 * derive from DialogData and close on a click on the background, while the full-screen ones derive
 * from FullScreenPopupData and enter their queue with the priority First. Each class names its
 * view through DialogType, and the creator supplies the finished models.
 */
namespace Pexa.Meta.PresentationModels;

// The dialogs that ask the player to confirm a purchase. They only hold what is displayed. The code that creates one
// subscribes to its price button, makes the purchase, and removes the dialog from the queue.

public abstract class BasePurchaseConfirmData(IButtonWithPrice priceModel, LabelModel? labelModel)
    : DialogData(backgroundClose: true)
{
    /// <summary>
    /// Returns the same button on each read, so the button that a view shows is the one that the
    /// creator subscribed to. CurrencyDialogData differs here, as it creates a new button each
    /// time.
    /// </summary>
    public IButtonWithPrice ButtonWithPriceModel => priceModel;
    public LabelModel? LabelModel => labelModel;
}

public sealed class PurchaseConfirmCustomizationData(
    IButtonWithPrice priceModel,
    LabelModel? labelModel,
    IPoolablePresentationModel model
) : BasePurchaseConfirmData(priceModel, labelModel)
{
    public override DialogType DialogType => DialogType.PurchaseCustomizationConfirm;
    public IPoolablePresentationModel Model => model;
}

public sealed class PurchaseConfirmResourceData(
    IButtonWithPrice priceModel,
    CurrencyModel currencyModel,
    LabelModel? labelModel,
    string? imagePath
) : BasePurchaseConfirmData(priceModel, labelModel)
{
    public override DialogType DialogType => DialogType.PurchaseResourceConfirm;
    public CurrencyModel CurrencyModel => currencyModel;
    public string? ImagePath => imagePath;
}

/// <summary>
/// Derives from DialogData directly, because it has a title and a body in place of the single
/// optional label of BasePurchaseConfirmData. ImagePath stays null unless the creator sets it in an
/// initializer.
/// </summary>
public sealed class PurchaseConfirmComplexOfferPopupData(
    LabelModel alias,
    LabelModel bodyAlias,
    ButtonWithPriceModel priceButton
) : DialogData(backgroundClose: true)
{
    public override DialogType DialogType => DialogType.PurchaseComplexOfferConfirm;
    public LabelModel Alias => alias;
    public LabelModel BodyAlias => bodyAlias;
    public ButtonWithPriceModel PriceButton => priceButton;
    public string? ImagePath { get; init; }
}

public sealed class PurchaseConfirmCustomizationFullscreenData(
    ButtonWithPriceModel priceModel,
    ILabelModel label,
    int rarity,
    RenderCustomization renderCustomization
) : FullScreenPopupData(FullScreenPopupQueuePriority.First)
{
    public override FullScreenDialogType DialogType => FullScreenDialogType.PurchaseCustomizationConfirm;
    public ILabelModel Label => label;
    public int Rarity => rarity;
    public ButtonWithPriceModel PriceModel => priceModel;
    public RenderCustomization RenderCustomization => renderCustomization;
}

/// <summary>
/// The constructor takes what each hero dialog needs. ShardsLabel is optional and stays null unless
/// an initializer sets it.
/// </summary>
public sealed class PurchaseConfirmHeroUnlockData : FullScreenPopupData
{
    public PurchaseConfirmHeroUnlockData(
        UpgradeWindowHeroCardPresentationModel heroCardModel,
        ButtonWithPriceModel buttonWithPrice,
        LabelModel nameLabel,
        int rarity,
        bool disableCurrencyPanel
    )
        : base(FullScreenPopupQueuePriority.First)
    {
        HeroCardModel = heroCardModel;
        ButtonWithPriceModel = buttonWithPrice;
        NameLabel = nameLabel;
        Rarity = rarity;
        // This property is inherited, so it is assigned here and has no declaration in this class.
        // PurchaseConfirmCustomizationFullscreenData leaves it at the default of the base class.
        DisableCurrencyPanel = disableCurrencyPanel;
    }

    public override FullScreenDialogType DialogType => FullScreenDialogType.PurchaseHeroUnlockConfirm;
    public UpgradeWindowHeroCardPresentationModel HeroCardModel { get; }
    public ButtonWithPriceModel ButtonWithPriceModel { get; }
    public LabelModel NameLabel { get; }
    public int Rarity { get; }

    /// <summary>Shows how many of the hero's shards the player will have after the purchase.</summary>
    public LabelModel? ShardsLabel { get; init; }
}
