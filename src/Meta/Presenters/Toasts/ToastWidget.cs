/*
 * Turns the provider's two streams into toast controls made by the factory and placed under this
 * object. SetDependencies has to run before OnStart, which subscribes to both.
 */
namespace Pexa.Meta.Presenters.Common;

/// <summary>Shows a scene's toasts. Of each type only the latest is visible.</summary>
public sealed class ToastWidget : UIElementBase
{
    readonly Dictionary<ToastNotificationType, BaseToastControl> _toasts = [];
    IFactory<IToastModel, BaseToastControl> _toastControlFactory = null!;
    IToastProviderModel _toastProviderModel = null!;

    public void SetDependencies(
        IFactory<IToastModel, BaseToastControl> toastControlFactory,
        IToastProviderModel toastProviderModel
    )
    {
        _toastControlFactory = toastControlFactory;
        _toastProviderModel = toastProviderModel;
    }

    protected override void OnStart()
    {
        // Drops a model that equals the one before it. The forced stream has no such filter and
        // can repeat a toast.
        OnDestroyDisposables.Add(_toastProviderModel.ShowToast.DistinctUntilChanged().Subscribe(Show));
        OnDestroyDisposables.Add(_toastProviderModel.ShowToastForced.Subscribe(Show));
    }

    void Show(IToastModel toastModel)
    {
        // A toast that has disappeared by itself is still in the dictionary, so only one that is
        // not destroyed is released.
        if (_toasts.GetValueOrDefault(toastModel.ToastType) is { IsDestroyed: false } earlier)
            earlier.Release();
        var toast = _toasts[toastModel.ToastType] = _toastControlFactory.Create(toastModel);
        toast.Object.SetParent(Object);
    }
}
