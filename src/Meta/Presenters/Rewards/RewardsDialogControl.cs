using Pexa.Meta.Presenters.Pass;

namespace Pexa.Meta.Presenters.Rewards;

/// <summary>
/// Dialog that shows a reward, or the daily quests after a match. It is filled when its present bursts.
/// </summary>
public sealed class RewardsDialogControl : StaticDialogControl<RewardsDialogData>
{
    IPendingCurrencyAnimation _pendingAnimation = null!;

    public RewardRevealAnimator Reveal { get; set; } = null!;
    public RecycleCollectionControl Cards { get; set; } = null!;
    public RecycleCollectionControl Quests { get; set; } = null!;
    public LevelUpWidgetControl LevelUp { get; set; } = null!;
    public FandraPassWidgetControl PassCounter { get; set; } = null!;
    public Prestige.TokenWidgetControl TokenWidget { get; set; } = null!;
    public LabelControl Headline { get; set; } = null!;
    public LabelControl BackgroundTitle { get; set; } = null!;

    /// <summary>Follows <see cref="BackgroundTitle"/> across the screen, so that there is always one of them.</summary>
    public LabelControl BackgroundCopy { get; set; } = null!;
    public Button PlayAgain { get; set; } = null!;
    public Button Exit { get; set; } = null!;
    public ButtonControl Ads { get; set; } = null!;
    public SceneObject Sparks { get; set; } = null!;

    public void SetDependency(IPendingCurrencyAnimation pendingAnimation) => _pendingAnimation = pendingAnimation;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        var data = (RewardsDialogData)Model;
        Reveal.HasPresent = data.WindowType == RewardsWindowType.Default;
        Reveal.IsRare = data.IsRare;
        Reveal.Fanfare = Hash128.Of(data.Fanfare);
        Reveal.MachinePath = data.MachinePath;
        base.OnModelUpdate(modelBindings);

        Headline.SetBinding(data.Title);
        BackgroundTitle.SetBinding(data.Title);
        BackgroundCopy.SetBinding(data.Title);
        Close!.Object.Find<LabelControl>()!.SetBinding(data.ContinueButtonLabel);
        TokenWidget.SetBindingAndSetActive(data.TokenWidgetModel);
        modelBindings.Add(Reveal.CardsLanded.Subscribe(_ => TokenWidget.FlyUnseenTokens()));
        Sparks.Active = data.SparkAnimation;
        modelBindings.Add(Reveal.Burst.Take(1).Subscribe(_ => Fill(modelBindings)));
        BindExits(data as FightRewardsDialogData, modelBindings);
    }

    void Fill(CompositeDisposable modelBindings)
    {
        // Without this, a second click right after the one that opened the present could collect the cards unseen.
        UserInterface.Of(Stage.Picture).PressGuard.OnAppeared();
        modelBindings.Add(DialogModel.CollectionModel.Subscribe(ShowCards));
        modelBindings.Add(DialogModel.QuestCollectionModel.Subscribe(ShowQuests));
        modelBindings.Add(DialogModel.AdvertisementButton.Subscribe(Ads.SetBindingAndSetActive));
        modelBindings.Add(DialogModel.FandraPassWidget.Subscribe(PassCounter.SetBindingAndSetActive));
        if (DialogModel is FightRewardsDialogData)
        {
            LevelUp.SetBindingAndSetActive(DialogModel.LevelUpWidgetModel);
            // The style points fly from their card, which didn't exist yet when the dialog opened.
            modelBindings.Add(
                Reveal.CardsLanded.Subscribe(_ =>
                    _pendingAnimation.Trigger(CurrencyAnimationSourceType.BeforeBattleRewardClaim)
                )
            );
        }
        ChangeClickableChildren();
    }

    void BindExits(FightRewardsDialogData? match, CompositeDisposable modelBindings)
    {
        Close!.Object.Active = match == null;
        Exit.Object.Active = match != null;
        PlayAgain.Object.Active = match is { AllowPlayAgain: true };
        modelBindings.Add(Exit.Clicked.Subscribe(_ => CloseOnButtonClick()));
        modelBindings.Add(
            PlayAgain.Clicked.Subscribe(_ =>
            {
                match?.PlayAgain();
                CloseOnButtonClick();
            })
        );
    }

    /// <summary>Makes the list no higher than its rows, so that they are centred.</summary>
    void ShowQuests(RecycleCollectionPresentationModel quests)
    {
        Quests.SetBindingAndSetActive(quests);
        var list = Quests.Object.Get<RectTransform>()!;
        var height = Quests.List.Scroll.Content.Size.Y + 1;
        list.SizeDelta = list.SizeDelta with { Y = MathF.Min(list.SizeDelta.Y, height) };
    }

    void ShowCards(RecycleCollectionPresentationModel cards)
    {
        Cards.SetBindingAndSetActive(cards);
        Cards.Object.Get<PromptEnhancedScrollMover>()?.Enabled = !Cards.IsScrollDisabled(ignorePadding: false);
        // The list positions the cell itself, so the animation moves the only child of the cell.
        Reveal.Deal(Cards.List.ActiveCells.Select(cell => cell.Object.Children[0].Get<RectTransform>()!));
    }
}
