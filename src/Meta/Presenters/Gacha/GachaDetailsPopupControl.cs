namespace Pexa.Meta.Presenters.Modules.Gacha;

public sealed class GachaDetailsPopupControl : StaticDialogControl<GachaDetailsDialogData>
{
    IItemSizeProvider _sizes = null!;

    public LabelControl Header { get; set; } = null!;
    public RecycleCollectionControl Elements { get; set; } = null!;
    public CommonCollectionControl Odds { get; set; } = null!;
    public TimerLabelControl Timer { get; set; } = null!;
    public ExtendedImage Machine { get; set; } = null!;
    public Ground Ground { get; set; } = null!;

    public void SetDependency(IItemSizeProvider sizes) => _sizes = sizes;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        Ground.SetColor(DialogModel.BackGroundGradientColor);
        Machine.LoadSpriteByPathAndActive(DialogModel.ArtImagePath);
        Header.SetBindingAndSetActive(DialogModel.NameLabel);
        Elements.SetBinding(
            new RecycleCollectionPresentationModel(DialogModel.ElementsCollection.Items, keepPosition: false, _sizes)
        );
        Odds.SetBinding(DialogModel.Odds);
        modelBindings.Add(DialogModel.GroupChosen.Subscribe(GlideTo));
        Timer.SetBindingAndSetActive(DialogModel.TimerLabel);
    }

    void GlideTo(int item)
    {
        var scroll = Elements.List.Scroll;
        var place = Elements.List.PositionOf(item) - Elements.List.Spacing;
        scroll.Glide(new Vector2(0, Math.Clamp(place, 0, scroll.Hidden.Y)));
    }
}
