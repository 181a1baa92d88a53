using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Engine.Injection;
using Pexa.Meta.Network;

namespace Pexa.Meta.Tests;

/// <summary>Takes the place of the error dialogs: <c>new Session(notices.Bind)</c>.</summary>
sealed class RecordedNotices : IErrorNotifier<int>, IErrorNotifier<string>, IErrorNotifier<quibDTO.BanEventData>
{
    readonly Queue<IObserver<Unit>> _open = [];

    /// <summary>The name of an error, an alias, or the reason of a ban.</summary>
    public List<string> Shown { get; } = [];

    public void Bind(Container services) => services.Given(this).AsInterfaces().Preferred();

    public void Confirm() => _open.Dequeue().OnNext(Unit.Default);

    public IObservable<Unit> CreateNotify(int error) => CreateNotify(new PexaErrorConverter().ErrorCodeToString(error));

    public IObservable<Unit> CreateNotify(quibDTO.BanEventData error) => CreateNotify(error.Reason);

    public IObservable<Unit> CreateNotify(string error) =>
        Observable.Create<Unit>(observer =>
        {
            Shown.Add(error);
            _open.Enqueue(observer);
            return Disposable.Empty;
        });
}
