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

    /// <summary>The chances without their prizes, to be seen at a glance.</summary>
    public CommonCollectionModel Odds => new(Groups.DistinctBy(group => group.Text));

    /// <summary>The place of the group whose chance was pressed.</summary>
    public IObservable<int> GroupChosen =>
        elements
            .Items.Index()
            .Where(entry => entry.Item is GachaRewardDropGroupHeaderPresentationModel)
            .Select(entry => ((GachaRewardDropGroupHeaderPresentationModel)entry.Item).Clicked.Select(_ => entry.Index))
            .Merge();

    IEnumerable<GachaRewardDropGroupHeaderPresentationModel> Groups =>
        elements.Items.OfType<GachaRewardDropGroupHeaderPresentationModel>();
}
