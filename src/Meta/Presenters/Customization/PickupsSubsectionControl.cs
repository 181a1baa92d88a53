namespace Pexa.Meta.Presenters.Modules.Customization;

/// <summary>Header that folds and unfolds the skins of one class of toys.</summary>
public sealed class PickupsSubsectionControl : PoolableBaseControl<IPickupsSubsectionPresentationModel>
{
    INotificationBinderStrategy _badges = null!;

    public Button Button { get; set; } = null!;
    public LabelControl Title { get; set; } = null!;
    public PexaTextWrapper Owned { get; set; } = null!;

    [States(typeof(PickupsSubsectionState))]
    public StateSwitcher Switcher { get; set; } = null!;
    public SceneObject Selection { get; set; } = null!;

    /// <summary>Shown on the header that the key for folding acts on.</summary>
    public SceneObject Current { get; set; } = null!;
    public BadgeNotificationControl Badge { get; set; } = null!;

    public void SetDependency(INotificationBinderStrategy badges) => _badges = badges;

    protected override void OnModelUpdate(IPickupsSubsectionPresentationModel model, CompositeDisposable modelBindings)
    {
        Title.SetBinding(model.NameLabel);
        Owned.SetFixedString(model.Progress);
        modelBindings.Add(Button.Clicked.Subscribe(_ => model.Click()));
        modelBindings.Add(model.State.Subscribe(state => Switcher.SwitchState(state)));
        modelBindings.Add(model.Selected.Subscribe(isSelected => Selection.Active = isSelected));
        modelBindings.Add(model.IsInteractive.Subscribe(isCurrent => Current.Active = isCurrent));
        modelBindings.Add(model.Notification.Subscribe(badge => _badges.SetBinding(Badge, badge)));
    }
}
