/*
 * Binds a pooled, foldable header to its model: clicks go to the model, and its fold state,
 * selection and notification come back as observables. The picture of the fold key depends on two
 * sources, the model's IsInteractive and the current input device, which KeyFor joins into one key
 * model or null. SetDependency must come before the first model, because the bindings use all
 * three services.
 */
namespace Pexa.Meta.Presenters.Modules.Customization;

/// <summary>Header that folds and unfolds the skins of one class of toys.</summary>
public sealed class PickupsSubsectionControl : PoolableBaseControl<IPickupsSubsectionPresentationModel>
{
    INotificationBinderStrategy _badges = null!;
    IPromptButtonsProvider _prompts = null!;
    IPromptButtonPresentationModelFactory _keys = null!;

    public Button Button { get; set; } = null!;
    public LabelControl Title { get; set; } = null!;
    public PexaTextWrapper Owned { get; set; } = null!;

    [States(typeof(PickupsSubsectionState))]
    public StateSwitcher Switcher { get; set; } = null!;
    public SceneObject Selection { get; set; } = null!;

    /// <summary>Shown on the header that the key for folding acts on.</summary>
    public SceneObject Current { get; set; } = null!;

    /// <summary>Picture of that key. The section listens to the key, since this header may be scrolled away.</summary>
    public PromptButtonControl FoldKey { get; set; } = null!;
    public BadgeNotificationControl Badge { get; set; } = null!;

    public void SetDependency(
        INotificationBinderStrategy badges,
        IPromptButtonsProvider prompts,
        IPromptButtonPresentationModelFactory keys
    )
    {
        _badges = badges;
        _prompts = prompts;
        _keys = keys;
    }

    protected override void OnModelUpdate(IPickupsSubsectionPresentationModel model, CompositeDisposable modelBindings)
    {
        Title.SetBinding(model.NameLabel);
        // Progress is a plain value, so the text stays as it is until the model is bound again.
        Owned.SetFixedString(model.Progress);
        modelBindings.Add(Button.Clicked.Subscribe(_ => model.Click()));
        modelBindings.Add(model.State.Subscribe(state => Switcher.SwitchState(state)));
        modelBindings.Add(model.Selected.Subscribe(isSelected => Selection.Active = isSelected));
        modelBindings.Add(model.IsInteractive.Subscribe(isCurrent => Current.Active = isCurrent));
        // CombineLatest gives its first result when both sources have sent a value, and a new one
        // when either changes. The key's picture therefore follows a switch from keyboard to
        // gamepad while the header stays current.
        modelBindings.Add(
            model
                .IsInteractive.CombineLatest(_prompts.CurrentUIVisualType, KeyFor)
                .Subscribe(FoldKey.SetBindingAndSetActive)
        );
        modelBindings.Add(model.Notification.Subscribe(badge => _badges.SetBinding(Badge, badge)));
    }

    /// <summary>
    /// Null means that no key is to be shown: on headers that aren't current, and on touch screens,
    /// which have no keys. A current header gives a key model with a gamepad but null with touch.
    /// </summary>
    IPromptButtonPresentationModel? KeyFor(bool isCurrent, InputDeviceType device) =>
        isCurrent && device != InputDeviceType.Touch
            ? _keys.Create(PickupsCustomizationSectionModel.FoldKey, device, label: null, black: true)
            : null;
}
