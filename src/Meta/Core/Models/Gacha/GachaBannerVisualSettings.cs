using System.Numerics;
using Engine.Rendering;

namespace Pexa.Meta.Models.Gacha;

public sealed record GachaBannerVisualSettings(
    LabelJsModel? TitleLabel,
    string? ArtPath,
    Color GradientBgColor,
    LabelJsModel? Description,
    IReadOnlyList<GachaRewardLabelModel>? BannerRewardLabels,
    Color BackArrowColor,
    Color LeftMenuColor,
    string? BgImage
);

/// <summary>A label over the art of a banner.</summary>
public sealed record GachaRewardLabelModel(
    LabelJsModel? TitleLabel,
    LabelJsModel? DescriptionLabel,
    LabelJsModel? SecondDescriptionLabel,
    Vector2 Position,
    Color BgColor,
    bool HighChance,
    string? FigurePath = null
);

/// <summary>The card of a banner in the list of banners.</summary>
public sealed record GachaSliderVisualSettings(
    Gradient? BgGradient,
    string? BgImage,
    string? TransparentImage,
    string? FrontImage,
    int? Discount
);
