/*
 * Keeps a separate left padding, right padding and item space for each of three lists;
 * GetFandraModel is the getter that returns the Pass entry.
 */
namespace Pexa.Meta.PresentationModels;

/// <summary>Padding and spacing of the long horizontal lists.</summary>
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
