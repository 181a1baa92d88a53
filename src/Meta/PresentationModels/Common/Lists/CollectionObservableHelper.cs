namespace Pexa.Meta.PresentationModels;

public static class CollectionObservableHelper
{
    /// <summary>Builds a list anew for each value of a trigger, and for each subscriber apart. What a build puts into the disposables
    /// lives until the next build, or until the subscriber leaves.</summary>
    public static IObservable<T> CreateCollectionObservable<T, P>(
        Action<CompositeDisposable, IObserver<T>, P> updateCollectionAction,
        IObservable<P> updateCollectionEvent
    ) =>
        Observable.Create<T>(observer =>
        {
            var build = new CompositeDisposable();
            var trigger = updateCollectionEvent.Subscribe(value =>
            {
                build.Clear();
                updateCollectionAction(build, observer, value);
            });
            return new CompositeDisposable(build, trigger);
        });
}
