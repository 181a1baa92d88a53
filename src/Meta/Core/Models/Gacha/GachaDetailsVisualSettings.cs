using Engine.Rendering;

namespace Pexa.Meta.Models.Gacha;

/// <summary>The page that explains a banner. It consists of blocks of text from top to bottom.</summary>
public sealed record GachaDetailsVisualSettings(
    string? DetailsBgImage,
    Color DetailsBgImageColor,
    Color DetailsGradientBgColor,
    GachaDetailsBlockVisualSettings[]? Blocks
);

/// <param name="ShowDrop">Whether the possible rewards are listed below the text.</param>
public sealed record GachaDetailsBlockVisualSettings(
    LabelJsModel? Header,
    LabelJsModel[]? Description,
    bool ShowDrop,
    GachaBannerDetailsDecorationElements? DecorationElements
);

public sealed record GachaBannerDetailsDecorationElements(
    GachaBannerDetailsSeparator? Separators,
    GachaBannerHeaderDecoration? HeaderDecoration
);

public sealed record GachaBannerDetailsSeparator(bool TopSeparator, bool BottomSeparator, Color? SeparatorColor);

public sealed record GachaBannerHeaderDecoration(Color? Glow, Color? PointColor);

/// <summary>A group of rewards that have the same chance.</summary>
public sealed record GachaDetailsDropItem(GachaDroppedItemHeader Header, GachaDroppedItemReward[]? Items);

/// <param name="Alias">The key of a text that has the chance as its only argument.</param>
public sealed record GachaDroppedItemHeader(LabelJsModel Alias, string? Chance, Color BackgroundColor);

public sealed record GachaDroppedItemReward(RewardResult? Reward, bool IsHighChance, bool IsClaimed);
