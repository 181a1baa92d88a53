namespace Pexa.Meta.PresentationModels;

/// <summary>Takes the place of a step that needs a server, in a run without one.</summary>
public abstract class DummyStep : ILoadingNavigatorStep
{
    public IObservable<Unit> GetStep() => Observable.Return(Unit.Default);
}

public sealed class DummyStartConnectionToServerLoadingNavigatorStep
    : DummyStep,
        IStartConnectionToServerLoadingNavigatorStep;

public sealed class DummyLoadBundleStep : DummyStep, ILoadBundleNavigatorStep;

public interface IRequestATTAuthorizationNavigatorStep : ILoadingNavigatorStep;

/// <summary>The start does not ask whether the player may be tracked, so this has nothing to wait for.</summary>
public sealed class RequestATTAuthorizationNavigatorStep : IRequestATTAuthorizationNavigatorStep
{
    public IObservable<Unit> GetStep() => Observable.Empty<Unit>();
}
