/*
 * Models one tab of a bar: its caption, button, lock flag, badge and whether it is open. A press
 * on the button runs SetSelected, which calls Select and then raises OnClickSelect, while code
 * that calls Select directly raises only OnSelect. The collection listens to OnSelect to deselect
 * the previous tab, and TabCollectionModel listens to OnClickSelect to record the index.
 */
namespace Pexa.Meta.PresentationModels;

public enum TabElementState
{
    Active,
    Inactive,
}

public interface IBaseTabElementControlModel
{
    IReadOnlyReactiveProperty<TabElementState> State { get; }
    IReadOnlyReactiveProperty<bool> Locked { get; }
    ILabelModel Name { get; }
    ITwoStateButtonModel Button { get; }
    IObservable<BadgeNotificationModel> NotificationModel { get; }
}

public class BaseTabElementControlModel
    : IBaseTabElementControlModel,
        ISelectableModel,
        IPoolablePresentationModel,
        IDisposable
{
    readonly ReactiveEvent<Unit> _onSelect = new();
    readonly ReactiveEvent<Unit> _onClickSelect = new();
    readonly ReactiveProperty<TabElementState> _visualState = new(TabElementState.Inactive);
    /// <summary>
    /// Set once in the constructor and published for the view; Select and SetSelected don't consult
    /// it.
    /// </summary>
    readonly ReactiveProperty<bool> _locked;
    readonly IBaseNotificator? _notificatorUnit;
    readonly IDisposable _clicks;

    /// <param name="name">Alias of the tab's caption, unless a label is given.</param>
    public BaseTabElementControlModel(
        string name,
        PoolableComponentType type,
        LabelModel? label,
        bool locked,
        IBaseNotificator? notificatorUnit
    )
    {
        Type = type;
        Name = label ?? LabelModel.Alias(name);
        Button = new TwoStateButtonModel(name, UiKeyCommand.Empty);
        _locked = new(locked);
        _notificatorUnit = notificatorUnit;
        _clicks = Button.OnClick.Subscribe(_ => SetSelected());
    }

    public PoolableComponentType Type { get; }
    public ILabelModel Name { get; }
    public ITwoStateButtonModel Button { get; }
    public IReadOnlyReactiveProperty<TabElementState> State => _visualState;
    public IReadOnlyReactiveProperty<bool> Locked => _locked;
    public IObservable<Unit> OnSelect => _onSelect;

    /// <summary>Emits when the player selects the tab, but not when code calls <see cref="Select"/>.</summary>
    public IObservable<Unit> OnClickSelect => _onClickSelect;

    /// <summary>Emits when the tab is pressed while it is already open.</summary>
    public IObservable<Unit> OnDisabledClick => Button.OnDisabledClick;
    /// <summary>
    /// Without a notificator, each subscriber gets the inactive badge once and the stream
    /// completes.
    /// </summary>
    public IObservable<BadgeNotificationModel> NotificationModel =>
        _notificatorUnit?.Model ?? Observable.Return(BadgeNotificationModel.Inactive);

    public virtual void Select()
    {
        // Raised before the state changes, so that a collection that reacts at once deselects the
        // previous tab before this one becomes active.
        _onSelect.Raise();
        Button.SetState(true);
        _visualState.Value = TabElementState.Active;
    }

    public void SetSelected()
    {
        // Comes first, so the tab is already active when subscribers of OnClickSelect run.
        Select();
        _onClickSelect.Raise();
    }

    public virtual void Deselect()
    {
        Button.SetState(false);
        _visualState.Value = TabElementState.Inactive;
    }

    /// <summary>
    /// Ends the click subscription, so the button no longer drives this tab. An override must call
    /// the base method to keep that.
    /// </summary>
    public virtual void Dispose()
    {
        _visualState.Dispose();
        _clicks.Dispose();
        _locked.Dispose();
    }
}

public sealed class TabElementControlModel(
    string name,
    PoolableComponentType type = PoolableComponentType.TextTab,
    LabelModel? label = null,
    bool locked = false,
    IBaseNotificator? notificatorUnit = null
) : BaseTabElementControlModel(name, type, label, locked, notificatorUnit);
