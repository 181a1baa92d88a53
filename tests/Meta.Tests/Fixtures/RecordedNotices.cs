using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Linq;
using Engine.Injection;
using Pexa.Meta.Network;

namespace Pexa.Meta.Tests;

/// <summary>Records errors in place of showing their dialogs: <c>new Session(notices.Bind)</c>.</summary>
sealed class RecordedNotices : IErrorNotifier<int>, IErrorNotifier<string>, IErrorNotifier<quibDTO.BanEventData>
{
    readonly Queue<IObserver<Unit>> _open = [];

    /// <summary>What was shown: the name of an error, the alias of a text, or the reason of a ban.</summary>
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
