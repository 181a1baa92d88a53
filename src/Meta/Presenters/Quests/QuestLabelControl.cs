namespace Pexa.Meta.Presenters.Quests;

/// <summary>A daily quest with its description, its progress and its rewards.</summary>
public sealed class QuestLabelControl : PoolableBaseControl<IQuestLabelModel>
{
    IPendingCurrencyAnimation _pendingAnimation = null!;

    [States(typeof(QuestLabelState))]
    public StateSwitcher Status { get; set; } = null!;

    [States(typeof(QuestLabelOrder))]
    public StateSwitcher Order { get; set; } = null!;

    [States(typeof(QuestLabelPremium))]
    public StateSwitcher Premium { get; set; } = null!;
    public ProgressBarControl Progress { get; set; } = null!;
    public LabelControl Description { get; set; } = null!;
    public Button Ticket { get; set; } = null!;
    public LabelControl RubyReward { get; set; } = null!;
    public LabelControl CoinReward { get; set; } = null!;
    public LabelControl PointsReward { get; set; } = null!;
    public ButtonControl Ads { get; set; } = null!;

    /// <summary>Shown while a click would claim the reward.</summary>
    public SceneObject ClaimMark { get; set; } = null!;
    public DebugInfoControl? DebugInfo { get; set; }
    public QuestTicketClaimAnimator ClaimAnimator { get; set; } = null!;
    public float BarWidth { get; set; } = 212;
    public float BarWidthBesideSkip { get; set; } = 128;

    public void SetDependency(IPendingCurrencyAnimation pendingAnimation) => _pendingAnimation = pendingAnimation;

    protected override void OnModelUpdate(IQuestLabelModel model, CompositeDisposable modelBindings)
    {
        Description.SetBinding(model.Description);
        RubyReward.SetBindingAndSetActive(model.RubyReward);
        CoinReward.SetBindingAndSetActive(model.CoinReward);
        PointsReward.SetBindingAndSetActive(model.FandraPassPointsReward);
        DebugInfo?.SetBinding(model.QuestId);
        ClaimMark.Active = model is QuestLabelModel { CanBeClaimed: true };

        modelBindings.Add(model.Progress.Subscribe(Progress.SetBinding));
        modelBindings.Add(model.State.Subscribe(state => Status.SwitchState(state)));
        modelBindings.Add(model.OrderState.Subscribe(order => Order.SwitchState(order)));
        modelBindings.Add(model.PremiumState.Subscribe(premium => Premium.SwitchState(premium)));
        modelBindings.Add(model.AdsButton.Subscribe(ShowSkip));
        modelBindings.Add(Ticket.Clicked.Subscribe(_ => model.Click()));

        var points = model.FandraPassPointsCount;
        modelBindings.Add(model.OnAnimateClaim.Subscribe(_ => ClaimAnimator.AnimateClaim()));
        modelBindings.Add(
            ClaimAnimator.OnFinish.Subscribe(_ => _pendingAnimation.TriggerFandraPassPoints(points, Rect))
        );
        modelBindings.Add(Disposable.Create(() => ClaimAnimator.Stop()));
    }

    /// <summary>Shows or hides the button that skips the quest. The progress bar is shorter beside it.</summary>
    void ShowSkip(IButtonModel? button)
    {
        Ads.SetBindingAndSetActive(button);
        var bar = Progress.Object.Get<RectTransform>()!;
        bar.SizeDelta = bar.SizeDelta with { X = button == null ? BarWidth : BarWidthBesideSkip };
    }
}
