/*
 * Places reward labels over the gacha art. The holder takes one pooled label view per model from
 * the factory and scales its figure, while the label view sets its own position, texts, plate
 * colour, arrow and image. SetDependency must give the holder its factory before a model is bound.
 */
namespace Pexa.Meta.Presenters.Modules.Gacha;

public sealed class GachaRewardLabelControl : PoolableBaseControl<IGachaRewardLabelPresentationModel>
{
    public LabelControl Title { get; set; } = null!;
    public LabelControl Description { get; set; } = null!;
    public Graphic Plate { get; set; } = null!;
    public SceneObject Arrow { get; set; } = null!;
    public ExtendedImage Figure { get; set; } = null!;

    protected override void OnModelUpdate(IGachaRewardLabelPresentationModel model, CompositeDisposable modelBindings)
    {
        Rect.AnchoredPosition = model.Position;
        Title.SetBindingAndSetActive(model.TitleLabel);
        Description.SetBindingAndSetActive(model.DescriptionLabel);
        Plate.Color = model.DescriptionBackground;
        Arrow.Active = model.IncreasedChances;
        Figure.LoadSpriteByPathAndActive(model.FigurePath);
    }
}

public sealed class GachaRewardLabelsHolderControl : BaseControl<IEnumerable<IGachaRewardLabelPresentationModel>>
{
    IPoolableControlsFactory _factory = null!;

    /// <summary>
    /// Scale of each figure if there are several, since they share the room that a single figure would have.
    /// </summary>
    public float GroupScale { get; set; } = 1;

    public void SetDependency(IPoolableControlsFactory factory) => _factory = factory;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        // Listed first because the scale depends on the total, and so that the sequence is
        // enumerated once.
        var labels = Model.ToList();
        foreach (var label in labels)
        {
            var view = (GachaRewardLabelControl)_factory.Create(label, Object);
            // Set in both cases, as a pooled view may keep the scale of its last use. With
            // GroupScale 0.7, one label gets 1 and three get 0.7 each.
            view.Figure.Rect.Scale = new Vector3(labels.Count > 1 ? GroupScale : 1);
            // Hands the view back to the pool when this binding ends, so that labels do not pile
            // up over rebindings.
            modelBindings.Add(Disposable.Create(view.Release));
        }
    }
}
