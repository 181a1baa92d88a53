namespace Pexa.Meta.PresentationModels;

/// <summary>Tells the tutorial arrows in the menus when to appear.</summary>
public interface IMetaTutorialProvider
{
    bool HasDefinition(int id);
    bool IsCompleted(int id);

    /// <summary>Whether all tutorials are completed.</summary>
    bool IsCompleted();
    IObservable<bool> IsCompletedObservable { get; }

    /// <summary>Whether a step should be shown now. It never is once its tutorial is completed.</summary>
    IObservable<bool> ObserveTutorialCondition(int id, int subId);

    /// <summary>Fires when the player has done what the tutorial teaches. Only a click completes it.</summary>
    IObservable<Unit> EnableCompletionTrigger(int id);
    void MarkTutorialComplete(int id);

    /// <summary>Sets the state without reporting it to analytics. For testers.</summary>
    void SetTutorialComplete(int id, bool isCompleted);
}

public sealed class MetaTutorialProvider(
    IMetaTutorialConditionProvider conditions,
    IMetaTutorialProgressProvider progress
) : IMetaTutorialProvider
{
    public IObservable<bool> IsCompletedObservable => progress.ObserveCompletion(conditions.GetLastId());

    public bool HasDefinition(int id) => conditions.HasDefinition(id);

    public bool IsCompleted(int id) => progress.IsTutorialComplete(id);

    public bool IsCompleted() => IsCompleted(conditions.GetLastId());

    public IObservable<bool> ObserveTutorialCondition(int id, int subId) =>
        conditions
            .GetConditionDefinition(id)
            .ShouldTrigger(subId)
            .CombineLatest(progress.ObserveCompletion(id), (isDue, isOver) => isDue && !isOver)
            .DistinctUntilChanged();

    public IObservable<Unit> EnableCompletionTrigger(int id) =>
        conditions.GetConditionDefinition(id).EnableCompletionTrigger();

    public void MarkTutorialComplete(int id)
    {
        if (IsCompleted(id))
            return;
        progress.MarkTutorialComplete(id);
        conditions.GetConditionDefinition(id).Complete();
    }

    public void SetTutorialComplete(int id, bool isCompleted) => progress.SetTutorialState(id, isCompleted);
}
