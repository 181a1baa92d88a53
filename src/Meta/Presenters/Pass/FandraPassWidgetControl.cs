namespace Pexa.Meta.Presenters.Pass;

/// <summary>
/// Shows the points towards the next level of the pass. Points that are earned while it is visible fly into it.
/// </summary>
public sealed class FandraPassWidgetControl : BaseControl<IFandraPassWidgetModel>
{
    const int MaxFlyingIcons = 10;

    IPendingCurrencyAnimation _pendingAnimation = null!;

    public Button BuyLevels { get; set; } = null!;
    public LabelControl Points { get; set; } = null!;
    public FlyAnimator FlyAnimator { get; set; } = null!;

    /// <summary>Icon that flies, or whose copies do.</summary>
    public RectTransform Source { get; set; } = null!;
    public RectTransform Destination { get; set; } = null!;

    public void SetDependency(IPendingCurrencyAnimation pendingAnimation) => _pendingAnimation = pendingAnimation;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        modelBindings.Add(Model.Clickable.Subscribe(isClickable => BuyLevels.Object.Active = isClickable));
        modelBindings.Add(BuyLevels.Clicked.Subscribe(_ => Model.ButtonClick()));
        modelBindings.Add(Model.CountLabel.Subscribe(Points.SetBinding));
        modelBindings.Add(
            _pendingAnimation
                .OnTriggerFandraPassPoints.Where(points => points.Amount > 0)
                .Subscribe(points => Fly(points.Amount, points.Source))
        );
    }

    void Fly(int amount, RectTransform origin)
    {
        Source.Position = origin.Position;
        var icons = Math.Min(amount, MaxFlyingIcons);
        FlyAnimator.Animate(Source, Destination, Source.AnchoredPosition, icons, () => Source.Object.Active = false);
    }
}
