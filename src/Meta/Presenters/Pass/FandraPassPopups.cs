/*
 * Fills the two purchase dialogs of the pass, one for the pass itself and one for extra levels.
 * Each time dialog data is bound, OnModelUpdate connects streams through modelBindings, which ends
 * them with that binding, and hands over the remaining values directly. Prices, rewards and
 * amounts come from the dialog data; the controls calculate nothing.
 */
namespace Pexa.Meta.Presenters.Pass;

/// <summary>
/// Offers the pass and its plus variant, each with its own price button and promise.
/// </summary>
public sealed class FandraPassBuyPopupControl : StaticDialogControl<FandraPassDialogData>
{
    public FandraPassVisualInfoControl Season { get; set; } = null!;
    public RecycleCollectionControl Rewards { get; set; } = null!;
    public ButtonWithPriceControl BuyPass { get; set; } = null!;
    public ButtonWithPriceControl BuyPlus { get; set; } = null!;
    public LabelControl PassPromise { get; set; } = null!;
    public LabelControl PlusPromise { get; set; } = null!;
    public LabelControl Headline { get; set; } = null!;
    public TimerLabelControl TimeRemaining { get; set; } = null!;

    [States(FandraPassDialogData.WITH_PLUS, FandraPassDialogData.WITHOUT_PLUS)]
    public StateSwitcher Switcher { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        modelBindings.Add(DialogModel.Rewards.Subscribe(Rewards.SetBinding));
        modelBindings.Add(DialogModel.ButtonPrice.Subscribe(BuyPass.SetBinding));
        modelBindings.Add(DialogModel.ButtonPricePlus.Subscribe(BuyPlus.SetBinding));
        modelBindings.Add(DialogModel.PaidReward.Subscribe(PassPromise.SetBinding));
        modelBindings.Add(DialogModel.PaidPlusReward.Subscribe(PlusPromise.SetBinding));
        modelBindings.Add(DialogModel.SeasonHeader.Subscribe(Headline.SetBinding));
        TimeRemaining.SetBinding(DialogModel.TimeRemaining);
        Season.SetBinding(DialogModel.Visual);
        // Read once per binding: the choice between the looks with and without plus doesn't follow
        // later changes.
        Switcher.SwitchState(DialogModel.State);
    }
}

/// <summary>
/// Lets the player choose how many levels to buy and shows the rewards that come with them.
/// </summary>
public sealed class FandraPassBuyLevelsPopupControl : StaticDialogControl<FandraPassBuyLevelsDialogData>
{
    public RecycleCollectionControl Rewards { get; set; } = null!;
    public ButtonWithPriceControl Buy { get; set; } = null!;
    public LabelControl LevelsToBuy { get; set; } = null!;
    public Button Increase { get; set; } = null!;
    public Button Decrease { get; set; } = null!;
    public LabelControl Title { get; set; } = null!;

    [States(FandraPassBuyLevelsDialogData.ACTIVE, FandraPassBuyLevelsDialogData.INACTIVE)]
    public StateSwitcher Switcher { get; set; } = null!;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        base.OnModelUpdate(modelBindings);
        modelBindings.Add(DialogModel.Collection.Subscribe(Rewards.SetBindingAndSetActive));
        modelBindings.Add(DialogModel.BuyButton.Subscribe(Buy.SetBinding));
        modelBindings.Add(DialogModel.LevelsToBuy.Subscribe(LevelsToBuy.SetBinding));
        // The dialog keeps no count of its own. A click only asks the model for a step, and the
        // amount, price and rewards on screen change when the model's streams publish new values.
        modelBindings.Add(Increase.Clicked.Subscribe(_ => DialogModel.Increase()));
        modelBindings.Add(Decrease.Clicked.Subscribe(_ => DialogModel.Decrease()));
        Switcher.SwitchState(DialogModel.State);
        Title.SetBinding(DialogModel.HeaderLabel);
    }
}
