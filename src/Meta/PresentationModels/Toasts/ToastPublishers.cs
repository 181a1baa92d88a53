namespace Pexa.Meta.PresentationModels;

public interface IPublisher<in T>
{
    /// <param name="forced">Whether to show the toast even if the same object was shown last.</param>
    void Publish(T data, bool forced = false);
    void Release(T data);
}

/// <summary>The toasts for the view. They are events; a toast without a subscriber is lost.</summary>
public interface IToastProviderModel
{
    IObservable<IToastModel> ShowToast { get; }
    IObservable<IToastModel> ShowToastForced { get; }
}

public interface IToastPublisher : IPublisher<IToastModel>
{
    IObservable<IToastModel> ShowToast { get; }
    IObservable<IToastModel> ShowToastForced { get; }
}

public abstract class ToastSinglePublisherBase : IToastPublisher
{
    readonly ReactiveEvent<IToastModel> _currentValue = new();
    readonly ReactiveEvent<IToastModel> _currentValueForced = new();

    public IObservable<IToastModel> ShowToast => _currentValue;
    public IObservable<IToastModel> ShowToastForced => _currentValueForced;

    public void Publish(IToastModel data, bool forced = false) =>
        (forced ? _currentValueForced : _currentValue).Raise(data);

    /// <summary>Does nothing, since toasts disappear by themselves.</summary>
    public void Release(IToastModel data) { }
}

public sealed class ToastShadowPublisher : ToastSinglePublisherBase;

public sealed class ToastLoginPublisher : ToastSinglePublisherBase;

/// <summary>Passes each toast to the publisher of its type, and the toasts of all publishers to the view.</summary>
public sealed class ToastPublishersAggregate(ToastShadowPublisher shadow, ToastLoginPublisher login)
    : IToastPublisher,
        IToastProviderModel,
        IInitializable,
        IDisposable
{
    readonly Dictionary<ToastNotificationType, IToastPublisher> _publishers = new()
    {
        [ToastNotificationType.Default] = shadow,
        [ToastNotificationType.LoginInfo] = login,
    };
    readonly ReactiveEvent<IToastModel> _showToast = new();
    readonly ReactiveEvent<IToastModel> _showToastForced = new();
    readonly CompositeDisposable _disposable = [];

    public IObservable<IToastModel> ShowToast => _showToast;
    public IObservable<IToastModel> ShowToastForced => _showToastForced;

    public void Initialize()
    {
        foreach (var publisher in _publishers.Values)
        {
            _disposable.Add(publisher.ShowToast.Subscribe(_showToast.Raise));
            _disposable.Add(publisher.ShowToastForced.Subscribe(_showToastForced.Raise));
        }
    }

    public void Publish(IToastModel data, bool forced = false) => PublisherOf(data).Publish(data, forced);

    public void Release(IToastModel data) => PublisherOf(data).Release(data);

    public void Dispose() => _disposable.Dispose();

    IToastPublisher PublisherOf(IToastModel toast) =>
        _publishers.GetValueOrDefault(toast.ToastType)
        ?? throw new ArgumentException($"Can't find publisher for model type {toast.ToastType}");
}
