namespace Pexa.Meta.Presenters.Modules.Customization;

/// <summary>The header that folds the skins of one class of toys away.</summary>
public sealed class PickupsSubsectionControl : PoolableBaseControl<IPickupsSubsectionPresentationModel>
{
    INotificationBinderStrategy _badges = null!;

    public Button Button { get; set; } = null!;
    public LabelControl Title { get; set; } = null!;
    public PexaTextWrapper Owned { get; set; } = null!;

    [States(typeof(PickupsSubsectionState))]
    public StateSwitcher Switcher { get; set; } = null!;
    public SceneObject Selection { get; set; } = null!;

    /// <summary>Marks the header that the key for folding works on.</summary>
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
