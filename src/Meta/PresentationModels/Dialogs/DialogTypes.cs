namespace Pexa.Meta.PresentationModels;

public enum DialogType
{
    Test,
    Message,
    UpgradePopup = 3,
    InputPopup = 6,
    ModeChoosePopup,
    GenerateCodePopup,
    PurchaseResourceConfirm,
    AdditionalCurrencyInGame = 11,
    PrestigeUnlock,
    RefreshShopConfirm,
    PurchaseCustomizationConfirm,
    PurchaseComplexOfferConfirm,
    WebViewPopup,
    ChooseLanguage,
    WebViewLogin,
    LoginSelectMethod,
    ChoosePlayerProgressPopup,
    RateUs,
    BonusReward,
    MessageWithScroll,
    TestStoreSheet,
    TestAd,
    TestConsentForm,
    TestHelpCentre,
}

public enum FullScreenDialogType
{
    GameWinner,
    CustomizeWindow,
    PurchaseHeroUnlockConfirm,
    CustomizeControls,
    RewardsPopup,
    UpgradeWindow,
    NewCharacter,
    CustomizeWheel,
    PurchaseCustomizationConfirm,
    OfferPopup,
    PurchaseFandraPass,
    PurchaseFandraPassLevels,
    SearchWindow,
    SeasonEvent,
    QuorlId,
    DiscordSubscribe,
    GachaDetails,
    StoryChapterCompleted,
}

public enum TutorialDialogType
{
    Default,
}

/// <summary>The queues of dialogs, the most important first. A dialog of a more important
/// queue takes the screen from the others.</summary>
public enum DialogsQueuePriority
{
    /// <summary>Windows that lie over the whole game: those of a store or an advertiser, and the way out.</summary>
    Outside = -1,
    System,
    Network,
    Input,
    Default,
}

public enum FullScreenPopupQueuePriority
{
    First,
    Default,
}

public enum TutorialDialogQueuePriority
{
    Default,
}
