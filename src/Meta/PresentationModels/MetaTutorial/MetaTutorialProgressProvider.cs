using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Platform;

namespace Pexa.Meta.PresentationModels;

public interface IMetaTutorialProgressProvider
{
    /// <summary>Whether the tutorial is completed: the present value, then each change.</summary>
    IObservable<bool> ObserveCompletion(int id);
    bool IsTutorialComplete(int id);
    void MarkTutorialComplete(int id);
    void SetTutorialState(int id, bool state);
}

/// <summary>
/// Stores which tutorials are completed in the server's variables, so that progress belongs to the account. If the
/// tutorial feature is switched off, all count as completed.
/// </summary>
public sealed class MetaTutorialProgressProvider(
    IServerVariablesHolder variables,
    IAppSettings<FeatureIncludeConfig> features
) : IMetaTutorialProgressProvider
{
    public IObservable<bool> ObserveCompletion(int id) =>
        variables
            .OnSetVariable.AsSignal()
            .Merge(variables.HolderUpdate)
            .NowAndOnEach(() => IsTutorialComplete(id))
            .DistinctUntilChanged();

    public bool IsTutorialComplete(int id) =>
        !features.Settings.EnableMetaTutorial
        || (variables.GetVariable(KeyOf(id)).Length > 0 && variables.GetVariableBool(KeyOf(id)));

    public void MarkTutorialComplete(int id) => SetTutorialState(id, true);

    public void SetTutorialState(int id, bool state) => variables.SetVariableBool(KeyOf(id), state);

    static string KeyOf(int id) => FormattableString.Invariant($"t{id}");
}
