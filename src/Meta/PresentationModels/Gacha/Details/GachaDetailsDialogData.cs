using Pexa.Meta.Models.Gacha;

namespace Pexa.Meta.PresentationModels;

/// <summary>The rules and odds of one banner, as they were when it was opened.</summary>
public sealed class GachaDetailsDialogData(
    ILabelModel? nameLabel,
    CommonCollectionModel elements,
    GachaDetailsVisualSettings look,
    GachaBanner? banner
) : FullScreenPopupData
{
    public override FullScreenDialogType DialogType => FullScreenDialogType.GachaDetails;
    public ILabelModel? NameLabel => nameLabel;
    public string ArtImagePath { get; init; } = "";
    public string? BackGroundImage => look.DetailsBgImage;
    public Color BackGroundImageColor => look.DetailsBgImageColor;
    public Color BackGroundGradientColor => look.DetailsGradientBgColor;
    public CommonCollectionModel ElementsCollection => elements;
    public ITimerLabelModel? TimerLabel => GachaTimerHelper.TimerLabel(banner);

    /// <summary>How the machine works, without the prizes.</summary>
    public CommonCollectionModel Rules => new(elements.Items.OfType<GachaDetailsInfoPresentationModel>());

    public IEnumerable<IPoolablePresentationModel> Prizes =>
        elements.Items.Where(item => item is not GachaDetailsInfoPresentationModel);
}
