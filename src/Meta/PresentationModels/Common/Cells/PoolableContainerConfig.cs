namespace Pexa.Meta.PresentationModels;

public enum ScrollContainerPlace
{
    WeeklyQuestProgress,
    FandraPassPurchase,
    BigOffer,
}

public enum CardContainerPlace
{
    FandraPassPurchase,
    FandraPassLevelsPurchase,
    BigOffer,
    LongOffer,
    Default,
}

/// <summary>Layout of the containers in lists, by the screen that uses them. A screen that
/// isn't listed leaves every setting unset.</summary>
public sealed class PoolableContainerConfig
{
    public Dictionary<ScrollContainerPlace, PoolableScrollSettings> Containers = [];
    public Dictionary<CardContainerPlace, ResizableCardSettings> CardContainers = [];

    public PoolableScrollSettings GetSettings(ScrollContainerPlace place) =>
        Containers.GetValueOrDefault(place) ?? new();

    public ResizableCardSettings GetCardSettings(CardContainerPlace place) =>
        CardContainers.GetValueOrDefault(place) ?? new();
}
