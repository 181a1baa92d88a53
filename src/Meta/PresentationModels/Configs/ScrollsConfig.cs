namespace Pexa.Meta.PresentationModels;

/// <summary>The gaps of the long sideways lists.</summary>
public sealed record ScrollsConfig(
    ScrollsConfig.ScrollModel Shop,
    ScrollsConfig.ScrollModel Quests,
    ScrollsConfig.ScrollModel Pass
)
{
    public ScrollModel GetShopModel() => Shop;

    public ScrollModel GetQuestModel() => Quests;

    public ScrollModel GetFandraModel() => Pass;

    public sealed record ScrollModel(int LeftPadding, int RightPadding, int Space);
}
