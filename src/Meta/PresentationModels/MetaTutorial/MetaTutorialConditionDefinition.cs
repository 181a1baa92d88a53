namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Defines one tutorial: under which conditions each of its steps is shown, and when the player has done what it teaches.
/// </summary>
public sealed class MetaTutorialConditionDefinition(Action? onComplete = null)
{
    readonly Dictionary<int, IObservable<bool>> _steps = [];
    readonly List<IObservable<Unit>> _completionTriggers = [];

    /// <summary>Adds a step, which is shown while all conditions are true.</summary>
    public MetaTutorialConditionDefinition AddConditions(int subId, params IObservable<bool>[] conditions)
    {
        _steps.Add(
            subId,
            conditions.DefaultIfEmpty(Observable.Return(true)).CombineLatest(values => !values.Contains(false))
        );
        return this;
    }

    public MetaTutorialConditionDefinition AddCompletionTriggers(params IObservable<Unit>[] triggers)
    {
        _completionTriggers.AddRange(triggers);
        return this;
    }

    public IObservable<bool> ShouldTrigger(int subId) => _steps[subId];

    public IObservable<Unit> EnableCompletionTrigger() => _completionTriggers.Merge();

    public void Complete() => onComplete?.Invoke();
}
