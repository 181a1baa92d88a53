using Pexa.Meta.Models.Gacha;

namespace Pexa.Meta.PresentationModels;

/// <summary>The window with the rules and odds of a gacha banner. They don't change while it is open.</summary>
public sealed class GachaDetailsDialogData(
    ILabelModel? nameLabel,
    CommonCollectionModel elements,
    GachaDetailsVisualSettings visual,
    GachaBanner? banner
) : FullScreenPopupData
{
    public override FullScreenDialogType DialogType => FullScreenDialogType.GachaDetails;
    public ILabelModel? NameLabel => nameLabel;
    public string ArtImagePath { get; init; } = "";
    public string? BackGroundImage => visual.DetailsBgImage;
    public Color BackGroundImageColor => visual.DetailsBgImageColor;
    public Color BackGroundGradientColor => visual.DetailsGradientBgColor;
    public CommonCollectionModel ElementsCollection => elements;
    public ITimerLabelModel? TimerLabel => GachaTimerHelper.TimerLabel(banner);

    /// <summary>The elements that explain the rules, without the prizes.</summary>
    public CommonCollectionModel Rules => new(elements.Items.OfType<GachaDetailsInfoPresentationModel>());

    public IEnumerable<IPoolablePresentationModel> Prizes =>
        elements.Items.Where(item => item is not GachaDetailsInfoPresentationModel);
}
