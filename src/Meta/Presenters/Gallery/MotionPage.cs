using Kestro.UI;
using Pexa.Meta.Presenters;

namespace Pexa.Meta.Gallery;

/// <summary>A tile for each animator and spare widget. A click plays it, and a tick says that it has reached its end
/// state.</summary>
sealed class MotionPage : UIElementBase, ITableViewDataSource
{
    IToastPublisher _toasts = null!;
    int _unplayed;

    public void SetDependency(IToastPublisher toasts) => _toasts = toasts;

    int ITableViewDataSource.NumberOfRowsInTableView(TableView table) => 100;

    float ITableViewDataSource.SizeForRowInTableView(TableView table, int row) => 28 + row % 2 * 8;

    TableViewCell ITableViewDataSource.CellForRowInTableView(TableView table, int row)
    {
        var cell = table.ReusableCellForRow(row)!;
        cell.Object.Get<Label>()!.Text = $"Row {row}";
        return cell;
    }

    protected override void OnStart()
    {
        _unplayed = Object.Children.Count;
        OfferButtonsAndWindows();
        OfferRewards();
        OfferMatch();
        OfferLoops();
        OfferWidgets();
    }

    static bool IsAtScale(RectTransform rect, float scale) => MathF.Abs(rect.Scale.X - scale) < 0.001f;

    static RectTransform Part(SceneBehaviour owner, string name) => Part(owner.Object, name);

    static RectTransform Part(SceneObject owner, string name) =>
        owner.Children.First(child => child.Name == name).Get<RectTransform>()!;

    void OfferButtonsAndWindows()
    {
        Offer<AppearBounceAnimator>(
            "Appear",
            one => one.AnimateAppear(),
            one => one.Group.Alpha == 1 && IsAtScale(one.Object.Get<RectTransform>()!, 1)
        );
        Offer<ButtonBounceAnimator>(
            "Press",
            one => Later(one.AnimatePress, one.AnimateRelease),
            one => IsAtScale(one.HighlightGraphics[0].Rect, 1)
        );
        Offer<ButtonHoverAnimator>(
            "Hover",
            one => one.AnimateShowHoverEffect(),
            one => !one.Glow!.Object.Active && IsAtScale(one.ScalingRect!, 1)
        );
        Offer<PopWindowAnimator>("Pop", one => one.AnimateClose(() => one.AnimateOpen()), one => one.Group.Alpha == 1);
        Offer<CustomizationWindowAnimator>(
            "Waves",
            one => one.AnimateOpen(),
            one => one.CardsHolder.Children.All(card => card.Get<CanvasGroup>()!.Alpha == 1)
        );
        Offer<UpgradeWindowAnimator>(
            "Upgrade",
            one => one.Click(),
            one => one.GroupRewards.Active && !one.GroupPreview.Active
        );
        Offer<ChooseGameModeCardAnimator>(
            "ModeCard",
            one => one.Active(),
            one => one.CardScale.SizeDelta == one.ActiveSize && one.LblDescriptionAlpha.Alpha == 1
        );
        Offer<ChooseNameWindowAnimator>(
            "Lift",
            one => one.MoveUp(),
            one => one.PopupRect.AnchoredPosition.Y == one.MoveUpOffset
        );
        Offer<LevelFrontItemAnimator>(
            "Chosen",
            one => one.PlayChosen(),
            one => MathF.Abs(one.ItemTransform.Rotation.Z - one.StartRotation) < 0.01f
        );
        Offer<SideMenuAnimator>(
            "SideMenu",
            one => Later(one.InstantHide, one.AnimateShow),
            one => one.RectTransform.AnchoredPosition.X == one.DefaultPositionX
        );
        Offer<HeroStatisticCardPickupChangeAnimator>(
            "Swap",
            one => one.ShowChangeAnimation(),
            one => one.MainCardAnimator.Group.Alpha == 1 && one.SecondaryCardAnimator.Group.Alpha == 0
        );
        Offer<LobbyWidgetOffersAndEventsFadeContentAnimation>(
            "Swipe",
            one => one.Swipe(null, null, "currencies/gold", "currencies/ruby", true),
            one => !one.NextBackground.Enabled && one.CurrentBackground.AnchoredPosition.X == 0
        );
    }

    void OfferRewards()
    {
        Offer<SliderAnimator>(
            "Slider",
            one => one.Animate(0, 7, 0, 10, value => one.Object.Find<Label>()!.Set((int)value)),
            one => one.Object.Find<Label>()!.Text == "7"
        );
        Offer<TextCounterAnimator>(
            "Counter",
            one => one.Count(0, 100),
            one => one.Label.Text == "100" && IsAtScale(one.Label.Rect, 1)
        );
        Offer<CurrencyAnimator>(
            "Purse",
            one => one.Add(10, 25),
            one => one.Counter!.Label.Text == "25" && IsAtScale(one.Icon, 1)
        );
        Offer<FlyAnimator>(
            "Fly",
            one => one.Animate(Part(one, "Thing"), Part(one, "Goal"), new Vector2(-44, -16), 5),
            one => one.Object.Children.Count == 2
        );
        Offer<SpreadFlyAnimator>(
            "Burst",
            one => one.Animate(itemsAmount: 6),
            one => !one.Object.Active && one.Object.Children.Count == 1
        );
        Offer<QuestTicketClaimAnimator>(
            "Ticket",
            one => one.AnimateClaim(),
            one => Part(one, "Tick").Object.Active && IsAtScale(one.BouncingRect, 1)
        );
        Offer<DispenserLoadingIndicatorAnimator>(
            "Dispenser",
            one => Later(one.AnimateShow, () => one.AnimateHide()),
            one => one.IndicatorCanvasGroup.Alpha == 0
        );
        Offer<StoryDojoUpgradeAnimator>(
            "Dojo",
            one => one.PlaySequence(),
            one => one.Content!.Interactable && one.Switches[0].NextObj!.Active
        );
        Offer<SpriteSequenceAnimator>("Frames", one => one.Play(), one => one.Image.Sprite == one.AnimationFrames[^1]);
        Offer<TintAnimator>("Tint", one => one.SetState(false), one => !Part(one, "On").Object.Active);
    }

    void OfferMatch()
    {
        Offer<BubbleEmoteAnimator>("Bubble", one => one.Animate(false), one => one.RootFade.Alpha == 0);
        Offer<MatchResultAnimation>("Result", one => one.PlayNextRound(), one => one.ToNextStageAlpha.Alpha == 1);
        Offer<MatchResultPlayerAnimation>(
            "Passed",
            one => one.PlayPassed(),
            one => one.IconFlagAlpha.Alpha == 1 && one.LblPlayerNameColor.Color == one.PassedColor
        );
        Offer<ReadyGoPopUpAnimation>(
            "ReadyGo",
            one => Later(one.PlayReady, one.PlayGo),
            one => one.AlphaLblGo.Alpha == 0 && IsAtScale(one.LblGo, 0.9f)
        );
    }

    void OfferLoops()
    {
        Offer<SimpleRotationCycleAnimator>(
            "Spin",
            one => one.StartAnimation(),
            one => one.RectTransform.Rotation.Length() < 0.01f
        );
        Offer<InfiniteScrollingBgTextAnimation>(
            "Ticker",
            one => one.StartAnimation(),
            one => one.Text2.AnchoredPosition.X == 0
        );
        Offer<ScaleLoopAnimator>("Pulse", one => one.Animate(), one => !one.IsNextLoopAvailable());
        Offer<FloatingLoopAnimator>(
            "Float",
            one => Later(one.AnimateFloatingLoop, one.AnimateRotationLoop),
            one => one.Object.Get<RectTransform>()!.AnchoredPosition.Y == -8
        );
        Offer<ShineEffectAnimator>(
            "Shine",
            one => one.AnimateWithStartDelay(),
            one => one.MovingGlareRect.AnchoredPosition == one.GrareEndPosition
        );
        Offer<UIArcCarousel>(
            "Carousel",
            one => Later(one.StartCarousel, () => one.StopCarousel()),
            one => one.Elements[one.MiddleElement + 1].AnchoredPosition.X == 0
        );
        Offer<SlidesRotationAnimator>(
            "Slides",
            one => Later(one.StartAnimation, () => one.Stop()),
            one => one.MainSlide.Alpha == 1 && one.Slides[0].Alpha == 0
        );
        Offer<PreloaderCharacterShadowAnimation>(
            "Rings",
            one => Later(() => one.Enabled = true, () => one.Stop(true)),
            one => one.Big.Rotation.Z == 360
        );
        Offer<MetaballShapeEffector>(
            "Blobs",
            one => one.Enabled = true,
            one => one.Graphic!.Material?.GetFloat("_BallsCount") == 2
        );
    }

    void OfferWidgets()
    {
        const string pictures =
            "Win <quad name=icons/star color=red color=yellow angle=20 size=36/><quad atlas=currencies name=ruby/>";
        Offer<TextPic>("Pictures", one => one.Text = pictures, one => one.Glyphs.Length == "Win ".Length + 2);
        Offer<IncreasingContentSizeFitter>(
            "Copies",
            one => DelayedInstantiation.Instantiate(one.Object.Children[0], 4, 1).Run(),
            one => one.Object.Get<RectTransform>()!.Size.X >= 120
        );
        Offer<QuibScrollRect>(
            "Scroll",
            one => one.Velocity = new Vector2(0, 900),
            one => one.Velocity == default && MathF.Abs(one.NormalizedPosition.Y) < 0.01f
        );
        Offer<TableView>(
            "Table",
            one => Later(() => one.Init(this), () => one.ScrollToCell(60, 1)),
            one =>
                one.GetCurrentCellRow() == 60
                && one.GetCurrentCellOnCenter()?.RowNumber is 60 or 61 or 62
                && one.Scroll.Content.Object.Children.Count < 12
        );
        Offer<UIArc>(
            "Figures",
            one => Tween.To(() => 0f, angle => one.To = angle, 5f, 0.5f).OnUpdate(one.Refresh),
            one => one.To == 5
        );
    }

    /// <summary>The second a little after the first.</summary>
    void Later(Action first, Action second)
    {
        first();
        OnDestroyDisposables.Add(Streams.After(0.9f).Subscribe(_ => second()));
    }

    void Offer<T>(string name, Action<T> play, Func<T, bool> hasEnded)
        where T : SceneBehaviour
    {
        var tile = Part(Object, name).Object;
        var subject = Part(tile, "Stage").Object.Find<T>()!;
        var tick = Part(tile, "Ended").Object;
        Part(tile, "TileName").Object.Get<Label>()!.Text = name;

        var ends = tile.Get<Button>()!
            .Clicked.Select(_ =>
            {
                _unplayed += tick.Active ? 1 : 0;
                tick.Active = false;
                play(subject);
                return Streams
                    .After(1)
                    .SelectMany(Streams.EveryFrame)
                    .Where(_ => subject is not TweenAnimator { IsPlaying: true } && hasEnded(subject))
                    .Take(1);
            });
        OnDestroyDisposables.Add(
            ends.Switch()
                .Subscribe(_ =>
                {
                    tick.Active = true;
                    if (--_unplayed == 0)
                        _toasts.Publish(new ToastModel(LabelModel.Literal("All at rest")));
                })
        );
    }
}
