/*
 * Shows one gacha as a pooled list item. Images and tint are set once per binding, while discount,
 * badge, availability and selection follow streams of the model. A click only goes to the model;
 * the selected look changes when Selected emits. SetDependency must come before the first binding,
 * since badges are bound through that strategy.
 */
namespace Pexa.Meta.Presenters.Modules.Gacha;

public sealed class GachaItemControl : PoolableBaseControl<IGachaItemPresentationModel>
{
    /// <summary>
    /// The Selection switcher needs states with exactly these two names.
    /// </summary>
    const string SELECTED_STATE = "Selected";
    const string UNSELECTED_STATE = "Unselected";

    INotificationBinderStrategy _badges = null!;

    public Button Button { get; set; } = null!;
    public LabelControl Discount { get; set; } = null!;
    public ExtendedImage Front { get; set; } = null!;
    public ExtendedImage Background { get; set; } = null!;
    public GradientEffect Tint { get; set; } = null!;
    public ExtendedImage? Overlay { get; set; }
    public StateSwitcher Availability { get; set; } = null!;
    public StateSwitcher Selection { get; set; } = null!;
    public BadgeNotificationControl Badge { get; set; } = null!;

    public void SetDependency(INotificationBinderStrategy badges) => _badges = badges;

    protected override void OnModelUpdate(IGachaItemPresentationModel model, CompositeDisposable modelBindings)
    {
        Front.LoadSpriteByPath(model.ImagePath);
        Overlay?.LoadSpriteByPathAndActive(model.TransparentImage);
        Background.LoadSpriteByPathAndActive(model.BgImage);
        Tint.SetGradientAndSetActive(model.BgGradientColor);
        // As the view is pooled, its subscriptions go into modelBindings; kept elsewhere, a reused
        // item would still pass clicks to its former model.
        modelBindings.Add(Button.Clicked.Subscribe(_ => model.Click()));
        modelBindings.Add(model.DiscountLabel.Subscribe(Discount.SetBindingAndSetActive));
        modelBindings.Add(model.NotificationModel.Subscribe(badge => _badges.SetBinding(Badge, badge)));
        modelBindings.Add(model.State.Subscribe(state => Availability.SwitchState(state)));
        modelBindings.Add(
            model.Selected.Subscribe(isSelected =>
                Selection.SwitchState(isSelected ? SELECTED_STATE : UNSELECTED_STATE)
            )
        );
    }
}
