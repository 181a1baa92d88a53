/*
 * Holds the simple cells of the gacha details: a text block, two kinds of heading and a reward.
 * Each cell is pooled and may show one model after another, so OnModelUpdate has to overwrite
 * whatever the previous model left behind.
 */
namespace Pexa.Meta.Presenters.Modules.Gacha;

public sealed class GachaDetailsInfoControl : PoolableBaseControl<IGachaDetailsInfoPresentationModel>
{
    public LabelControl Title { get; set; } = null!;
    public LabelControl Text { get; set; } = null!;

    protected override void OnModelUpdate(IGachaDetailsInfoPresentationModel model, CompositeDisposable modelBindings)
    {
        Title.SetBindingAndSetActive(model.Title);
        Text.SetBindingAndSetActive(model.Info);
    }
}

/// <summary>Heading of the table of prizes. All its texts are in its template.</summary>
public sealed class GachaProbabilitiesHeaderControl : PoolableBaseControl<GachaProbabilitiesHeaderPresentationModel>
{
    protected override void OnModelUpdate(
        GachaProbabilitiesHeaderPresentationModel model,
        CompositeDisposable modelBindings
    ) { }
}

public sealed class GachaDetailsProbabilitiesHeaderControl
    : PoolableBaseControl<IGachaRewardDropGroupHeaderPresentationModel>
{
    public LabelWithBgUIControl Text { get; set; } = null!;

    protected override void OnModelUpdate(
        IGachaRewardDropGroupHeaderPresentationModel model,
        CompositeDisposable modelBindings
    ) => Text.SetBinding(model.Text);
}

public sealed class GachaRewardHolderControl : PoolableBaseControl<IGachaRewardHolderPresentationModel>
{
    Color? _baseColor;

    public Graphic Background { get; set; } = null!;
    public LabelControl Text { get; set; } = null!;
    public CardHolder Holder { get; set; } = null!;
    public SceneObject Claimed { get; set; } = null!;

    protected override void OnModelUpdate(IGachaRewardHolderPresentationModel model, CompositeDisposable modelBindings)
    {
        // Remembers the template's colour on the first binding only, before it is overwritten. If
        // a cell first shows a reward with a red visual and later one without a colour, it returns
        // to the template's colour and doesn't stay red.
        _baseColor ??= Background.Color;
        Background.Color = model.Visual.Color ?? _baseColor.Value;
        Holder.SetBinding(model.Reward);
        Claimed.Active = model.IsClaimed;
        Text.SetBindingAndSetActive(model.Visual.Name);
    }

    /// <summary>
    /// Holder has a binding of its own to the reward, so it is unbound together with the cell.
    /// </summary>
    protected override void OnUnbind() => Holder.Unbind();
}
