namespace Pexa.Meta.PresentationModels;

public static class CollectionObservableHelper
{
    /// <summary>Calls the update action for each value of a trigger, separately for each subscriber. What the action
    /// adds to its disposables lives until the next call, or until the subscription ends.</summary>
    public static IObservable<T> CreateCollectionObservable<T, P>(
        Action<CompositeDisposable, IObserver<T>, P> updateCollectionAction,
        IObservable<P> updateCollectionEvent
    ) =>
        Observable.Create<T>(observer =>
        {
            var callDisposables = new CompositeDisposable();
            var trigger = updateCollectionEvent.Subscribe(value =>
            {
                callDisposables.Clear();
                updateCollectionAction(callDisposables, observer, value);
            });
            return new CompositeDisposable(callDisposables, trigger);
        });
}
