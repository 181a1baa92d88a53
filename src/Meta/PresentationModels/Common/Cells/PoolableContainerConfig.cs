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

/// <summary>How containers look, by where they are used. A place that is not listed sets nothing.</summary>
public sealed class PoolableContainerConfig
{
    public Dictionary<ScrollContainerPlace, PoolableScrollSettings> Containers = [];
    public Dictionary<CardContainerPlace, ResizableCardSettings> CardContainers = [];

    public PoolableScrollSettings GetSettings(ScrollContainerPlace place) =>
        Containers.GetValueOrDefault(place) ?? new();

    public ResizableCardSettings GetCardSettings(CardContainerPlace place) =>
        CardContainers.GetValueOrDefault(place) ?? new();
}
