namespace Pexa.Meta.PresentationModels;

/// <summary>Replaces a step that needs a server when the game runs without one.</summary>
public abstract class DummyStep : ILoadingNavigatorStep
{
    public IObservable<Unit> GetStep() => Observable.Return(Unit.Default);
}

public sealed class DummyStartConnectionToServerLoadingNavigatorStep
    : DummyStep,
        IStartConnectionToServerLoadingNavigatorStep;

public sealed class DummyLoadBundleStep : DummyStep, ILoadBundleNavigatorStep;

public interface IRequestATTAuthorizationNavigatorStep : ILoadingNavigatorStep;

/// <summary>Does nothing: the game does not ask at the start whether the player may be tracked.</summary>
public sealed class RequestATTAuthorizationNavigatorStep : IRequestATTAuthorizationNavigatorStep
{
    public IObservable<Unit> GetStep() => Observable.Empty<Unit>();
}
