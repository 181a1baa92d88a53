namespace Pexa.Meta.Presenters.Quests;

/// <summary>The button that opens the season pass, and below it the daily quests.</summary>
public sealed class LobbyQuestsWidgetControl : BaseControl<IQuestsWidgetModel>
{
    readonly OrderedDictionary<int, PoolableBaseControl> _labels = [];
    readonly SerialDisposable _switch = new();
    IPoolableControlsFactory _factory = null!;
    INotificationBinderStrategy _badges = null!;
    IDialogDataQueue _dialogs = null!;

    public Button Pass { get; set; } = null!;
    public ProgressBarControl PassProgress { get; set; } = null!;
    public LabelControl Season { get; set; } = null!;
    public LabelControl Level { get; set; } = null!;
    public BadgeNotificationControl Badge { get; set; } = null!;
    public SceneObject Rows { get; set; } = null!;
    public QuestsFandraPassListShowingAnimator ListAnimator { get; set; } = null!;
    public FlyAnimator CrownAnimator { get; set; } = null!;
    public RectTransform CrownTarget { get; set; } = null!;
    public RectTransform FlyingCrown { get; set; } = null!;
    public ButtonControl RefreshForAd { get; set; } = null!;
    public ButtonWithPriceControl RefreshForPrice { get; set; } = null!;

    public void SetDependency(
        IPoolableControlsFactory factory,
        INotificationBinderStrategy badges,
        IDialogDataQueue dialogs
    )
    {
        _factory = factory;
        _badges = badges;
        _dialogs = dialogs;
    }

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        var refreshOffer = new SerialDisposable();
        modelBindings.Add(refreshOffer);
        modelBindings.Add(
            Model.Quests.Subscribe(quests =>
            {
                Show(quests);
                refreshOffer.Disposable = Model.RefreshButtons.Subscribe(ShowRefreshOffer);
            })
        );
        modelBindings.Add(Disposable.Create(ReleaseLabels));
        modelBindings.Add(Pass.Clicked.Subscribe(_ => Model.FandraPassClick()));
        modelBindings.Add(Model.ProgressBar.Subscribe(PassProgress.SetBinding));
        modelBindings.Add(Model.SeasonLabel.Subscribe(Season.SetBinding));
        modelBindings.Add(Model.LevelLabel.Subscribe(Level.SetBinding));
        modelBindings.Add(Model.Notification.Subscribe(badge => _badges.SetBinding(Badge, badge)));
        modelBindings.Add(
            Model
                .TriggerFlyAnimation()
                .DelayFrame()
                .Delay(_ => WhenUncovered())
                .Subscribe(flight => FlyCrown(flight.QuestId, flight.Amount))
        );
    }

    /// <summary>
    /// Waits until no popup covers the lobby. A claim opens a window with its reward, behind which nobody would see
    /// the crown fly.
    /// </summary>
    IObservable<BaseDialogData?> WhenUncovered() =>
        _dialogs.CurrentItem.Where(popup => popup is null or TutorialDialogData).Take(1);

    void Show(IReadOnlyList<IQuestLabelModel> quests)
    {
        var hasNewQuests = _labels.Count > 0 && quests.Any(quest => !_labels.ContainsKey(quest.QuestId));
        if (hasNewQuests)
            SwitchModelsWithAnimation(quests);
        else
            SetCurrentModels(quests);
    }

    void SetCurrentModels(IReadOnlyList<IQuestLabelModel> quests)
    {
        ReleaseLabels();
        foreach (var quest in quests.Reverse())
            _labels.Add(quest.QuestId, _factory.Create(quest, Rows));
        ListAnimator.Quests = [.. _labels.Values.Select(label => label.Rect)];
    }

    void SwitchModelsWithAnimation(IReadOnlyList<IQuestLabelModel> quests)
    {
        _switch.Disposable = ListAnimator.OnOutroFinish.Subscribe(_ =>
        {
            SetCurrentModels(quests);
            ListAnimator.PlayIntro();
        });
        ListAnimator.PlayOutro();
    }

    void ReleaseLabels()
    {
        _switch.Disposable = null;
        ListAnimator.Rest();
        ListAnimator.Quests = [];
        foreach (var label in _labels.Values)
            label.Release();
        _labels.Clear();
    }

    void ShowRefreshOffer((ButtonModel? Ad, ButtonWithPriceModel? Price) offer)
    {
        RefreshForAd.SetBindingAndSetActive(offer.Ad);
        RefreshForPrice.SetBindingAndSetActive(offer.Price);
    }

    void FlyCrown(int questId, int amount)
    {
        if (!_labels.TryGetValue(questId, out var label))
            return;

        FlyingCrown.Position = label.Rect.ToWorld(label.Rect.Rect.Center);
        CrownAnimator.Animate(
            FlyingCrown,
            CrownTarget,
            FlyingCrown.AnchoredPosition,
            amount,
            () => FlyingCrown.Object.Active = false
        );
    }
}
