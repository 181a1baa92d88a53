using Kestro.DataQueue;
using Pexa.Meta.Platform.Common;
using Pexa.Meta.Presenters.Blocker;

namespace Pexa.Meta.Presenters.Dialogs;

/// <summary>A popup's view, and the priority of the block that comes with it.</summary>
public readonly record struct ShownDialog(BaseDialogControl View, UIBlockQueuePriority Queue);

public interface IBaseModalDialogWidget
{
    IObservable<ShownDialog> OnUpdateDialogChildren { get; }
    IObservable<ShownDialog> OnCreateDialog { get; }
    IObservable<BaseDialogControl> OnDestroyDialog { get; }
}

public interface IModalDialogWidget : IBaseModalDialogWidget;

public interface IFullScreenPopupWidget : IBaseModalDialogWidget;

public interface ITutorialDialogWidget : IBaseModalDialogWidget;

/// <summary>Maps the priority of a popup to the sorting order of its canvas.</summary>
public sealed record DialogRenderOrder<TPriority>(Dictionary<TPriority, int> Orders)
    where TPriority : struct, Enum;

/// <summary>
/// Shows the first popup in the queue of one kind. A popup that is displaced by another loses its view, and gets a
/// new one when it is first again.
/// </summary>
public abstract class BaseModalDialogWidget<TData, TPriority> : UIElementBase, IBaseModalDialogWidget
    where TData : BaseDialogData
    where TPriority : struct, Enum
{
    readonly ReactiveEvent<ShownDialog> _onUpdateDialogChildren = new();
    readonly ReactiveEvent<ShownDialog> _onCreateDialog = new();
    readonly ReactiveEvent<BaseDialogControl> _onDestroyDialog = new();
    IDialogDataQueue<TData> _dataProvider = null!;
    ICurrentDataProvider<TData> _currentDataProvider = null!;
    IFactory<TData, BaseDialogControl> _factory = null!;
    MemoryLogBuilder _memoryLogBuilder = null!;
    DialogRenderOrder<TPriority> _renderOrder = null!;
    IDialogToBlockerDataQueueRouter<TPriority> _router = null!;
    BaseDialogControl? _currentDialog;
    TData? _shown;
    bool _isUpdating;

    public Canvas Canvas { get; set; } = null!;

    public IObservable<ShownDialog> OnUpdateDialogChildren => _onUpdateDialogChildren;
    public IObservable<ShownDialog> OnCreateDialog => _onCreateDialog;
    public IObservable<BaseDialogControl> OnDestroyDialog => _onDestroyDialog;

    /// <summary>Name of this kind of popup in the log.</summary>
    protected virtual string Kind => "popup";

    public void SetDependency(
        IDialogDataQueue<TData> dataProvider,
        IFactory<TData, BaseDialogControl> factory,
        MemoryLogBuilder memoryLogBuilder,
        DialogRenderOrder<TPriority> renderOrder,
        IDialogToBlockerDataQueueRouter<TPriority> router,
        ICurrentDataProvider<TData> currentDataProvider
    )
    {
        _dataProvider = dataProvider;
        _factory = factory;
        _memoryLogBuilder = memoryLogBuilder;
        _renderOrder = renderOrder;
        _router = router;
        _currentDataProvider = currentDataProvider;
    }

    PressGuard Guard => UserInterface.Of(Stage.Picture).PressGuard;

    protected abstract TPriority GetPriority(TData data);

    protected override void OnStart() =>
        OnDestroyDisposables.Add(_currentDataProvider.CurrentItem.Subscribe(_ => FollowQueue()));

    /// <summary>
    /// Shows the first popup in the queue. A view may change the queue while it is created or destroyed; the loop
    /// then follows that change as well.
    /// </summary>
    void FollowQueue()
    {
        if (_isUpdating)
            return;
        _isUpdating = true;
        try
        {
            while (Object.IsActiveInStage && _shown != _currentDataProvider.CurrentItem.Value)
            {
                DestroyDialog();
                _shown = _currentDataProvider.CurrentItem.Value;
                if (_shown != null)
                    CreateDialog(_shown);
            }
        }
        finally
        {
            _isUpdating = false;
        }
    }

    void CreateDialog(TData data)
    {
        var priority = GetPriority(data);
        Canvas.OverridesSorting = _renderOrder.Orders.TryGetValue(priority, out var order);
        Canvas.SortingOrder = order;

        // This subscription outlives the view, since a popup may be closed while another one has displaced it.
        var queue = _dataProvider;
        data.OnClose.Take(1).Subscribe(_ => queue.Dequeue(data)).AddTo(data);

        var view = _currentDialog = _factory.Create(data);
        view.Object.SetParent(Object);
        view.SetBinding(data);
        Guard.OnAppeared();
        Log.Info($"[MetaNavigation] Create {Kind} of type {data.Type}. {_memoryLogBuilder.BuildManaged()}");

        var shown = new ShownDialog(view, _router.GetMappedQueue(priority));
        _onCreateDialog.Raise(shown);
        view.AddOnDestroyDisposables(
            data.OnChangeClickableChildren.Subscribe(_ => _onUpdateDialogChildren.Raise(shown))
        );
        data.Show();
    }

    void DestroyDialog()
    {
        if (_currentDialog is not { } view)
            return;
        _currentDialog = null;
        view.UnbindAndDisableSceneObject();
        _onDestroyDialog.Raise(view);
        view.Object.Destroy();
        Guard.OnGone();
    }
}

public sealed class ModalDialogWidget : BaseModalDialogWidget<DialogData, DialogsQueuePriority>, IModalDialogWidget
{
    protected override DialogsQueuePriority GetPriority(DialogData data) => data.DialogsQueuePriority;
}

public sealed class FullScreenPopupWidget
    : BaseModalDialogWidget<FullScreenPopupData, FullScreenPopupQueuePriority>,
        IFullScreenPopupWidget
{
    protected override FullScreenPopupQueuePriority GetPriority(FullScreenPopupData data) => data.DialogsQueuePriority;
}

public sealed class TutorialDialogWidget
    : BaseModalDialogWidget<TutorialDialogData, TutorialDialogQueuePriority>,
        ITutorialDialogWidget
{
    protected override string Kind => "dialog";

    protected override TutorialDialogQueuePriority GetPriority(TutorialDialogData data) => data.DialogsQueuePriority;
}
