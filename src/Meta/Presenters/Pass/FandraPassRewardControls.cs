/*
 * Connects the rewards on the pass track to their models. The generic base sends clicks to the
 * model and shows the highlight, and the two sealed controls add a visual state and, for ordinary
 * rewards, a card. Overrides call the base first, so that clicks and highlight keep working.
 */
using Pexa.Meta.Presenters.Rewards;

namespace Pexa.Meta.Presenters.Pass;

/// <summary>Base of the rewards on the track, which react to clicks.</summary>
public abstract class FandraPassRewardControl<T> : BaseControl<T>
    where T : IFandraPassRewardPresentationModel
{
    public Button Button { get; set; } = null!;

    /// <summary>Shows the selection of a reward that has no card to show it.</summary>
    public SceneObject? Selection { get; set; }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        modelBindings.Add(Button.Clicked.Subscribe(_ => Model.Click()));
        if (Selection != null)
            modelBindings.Add(Model.IsHighlighted.Subscribe(isSelected => Selection.Active = isSelected));
    }
}

/// <summary>
/// Reward with a card, which can also take part in currency animations.
/// </summary>
public sealed class FandraPassRoadmapRewardControl : FandraPassRewardControl<IFandraPassRoadmapRewardPresentationModel>
{
    public RewardControl Reward { get; set; } = null!;

    [States(typeof(FandraPassRoadmapRewardState))]
    public StateSwitcher Switcher { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        Reward.SetBinding(Model.RewardModel);
        // The card is bound directly rather than by a subscription, so its release has to be added
        // by hand; otherwise it would stay bound after this control lets go of its model.
        modelBindings.Add(Disposable.Create(Reward.Unbind));
        modelBindings.Add(Model.State.Subscribe(state => Switcher.SwitchState(state)));
        // Lends this object's rectangle to the animation handle for as long as the binding lasts.
        modelBindings.Add(Model.CurrencyAnimationHandle.Attach(Object.Get<RectTransform>()!));
    }
}

public sealed class FandraPassLootBoxRewardControl : FandraPassRewardControl<IFandraPassLootBoxRewardPresentationModel>
{
    [States(typeof(FandraPassLootBoxState))]
    public StateSwitcher Switcher { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        modelBindings.Add(Model.State.Subscribe(state => Switcher.SwitchState(state)));
    }
}
