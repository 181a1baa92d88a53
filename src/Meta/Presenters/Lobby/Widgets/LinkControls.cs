/*
 * Connects the feedback button and the social network buttons to their models, which do the work
 * when a button is clicked. SocialNetworkControl is pooled, so one instance can serve several
 * networks in turn.
 */
using Pexa.Meta.Models.Social;

namespace Pexa.Meta.Presenters.Lobby;

public sealed class FeedbackControl : BaseControl<IFeedbackPresentationModel>
{
    public Button Button { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings) =>
        modelBindings.Add(Button.Clicked.Subscribe(_ => Model.RequestFeedback()));
}

public sealed class SocialPanelControl : BaseControl<ISocialPanelModel>
{
    public CommonCollectionControl CommonCollectionControl { get; set; } = null!;

    /// <summary>
    /// GetModels is called once per binding; the panel itself subscribes to nothing.
    /// </summary>
    protected override void OnModelUpdate(CompositeDisposable modelBindings) =>
        CommonCollectionControl.SetBinding(Model.GetModels());
}

public sealed class SocialNetworkControl : PoolableBaseControl<SocialNetworkModel>
{
    public Button Button { get; set; } = null!;
    public ExtendedImage Icon { get; set; } = null!;

    [States(typeof(SocialPlacement))]
    public StateSwitcher Switcher { get; set; } = null!;

    /// <summary>
    /// Sets everything that depends on the network, because a reused cell still looks like its
    /// former one. The click handler must go into modelBindings, or the cell would also click for
    /// that former network.
    /// </summary>
    protected override void OnModelUpdate(SocialNetworkModel model, CompositeDisposable modelBindings)
    {
        Icon.LoadSpriteByPathAndActive(model.Icon);
        Switcher.SwitchState(model.Place);
        modelBindings.Add(Button.Clicked.Subscribe(_ => model.Click()));
    }
}
