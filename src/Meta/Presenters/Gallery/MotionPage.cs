/*
 * Plays each animator or widget on its own tile and checks that it comes to rest as expected.
 * OnStart registers the tiles group by group through AddTile, which takes a name, an action to
 * play and a test for the end state. A click starts the action, and after a second the test is
 * polled every frame until it holds and the tick appears. All tiles share the counter _unplayed,
 * and a toast is published when it falls to zero. The page is also the data source of the table
 * tile.
 */
using Kestro.UI;
using Pexa.Meta.Presenters;

namespace Pexa.Meta.Gallery;

/// <summary>
/// Has a tile for each animator, and for each widget that no screen uses. A click plays it, and a tick appears when
/// it has reached its end state.
/// </summary>
sealed class MotionPage : UIElementBase, ITableViewDataSource
{
    IToastPublisher _toasts = null!;

    /// <summary>Number of tiles that have no tick yet.</summary>
    int _unplayed;

    public void SetDependency(IToastPublisher toasts) => _toasts = toasts;

    int ITableViewDataSource.NumberOfRowsInTableView(TableView table) => 100;

    /// <summary>
    /// Rows alternate between two sizes, 28 for even and 36 for odd ones, so scrolling to a row
    /// can't rely on one fixed height.
    /// </summary>
    float ITableViewDataSource.SizeForRowInTableView(TableView table, int row) => 28 + row % 2 * 8;

    TableViewCell ITableViewDataSource.CellForRowInTableView(TableView table, int row)
    {
        var cell = table.ReusableCellForRow(row)!;
        // The cell may have served another row before, so its text is written on every request.
        cell.Object.Get<Label>()!.Text = $"Row {row}";
        return cell;
    }

    protected override void OnStart()
    {
        // Counts every direct child of the page as a tile. A child that gets no AddTile call would
        // keep the counter above zero, and the final toast would not come.
        _unplayed = Object.Children.Count;
        AddButtonsAndWindows();
        AddRewards();
        AddMatchAnimations();
        AddLoops();
        AddWidgets();
    }

    /// <summary>
    /// Allows a small deviation, since an animated scale need not land on the exact float. Only X
    /// is compared.
    /// </summary>
    static bool IsAtScale(RectTransform rect, float scale) => MathF.Abs(rect.Scale.X - scale) < 0.001f;

    static RectTransform Part(SceneBehaviour owner, string name) => Part(owner.Object, name);

    /// <summary>
    /// Looks at direct children only, and First throws when no child has the name, so a wrongly
    /// named tile shows up as soon as the page starts.
    /// </summary>
    static RectTransform Part(SceneObject owner, string name) =>
        owner.Children.First(child => child.Name == name).Get<RectTransform>()!;

    void AddButtonsAndWindows()
    {
        AddTile<AppearBounceAnimator>(
            "Appear",
            animator => animator.AnimateAppear(),
            animator => animator.Group.Alpha == 1 && IsAtScale(animator.Object.Get<RectTransform>()!, 1)
        );
        // The release follows the press after 0.9 seconds, and the test looks for the highlight's
        // scale to be back at 1.
        AddTile<ButtonBounceAnimator>(
            "Press",
            animator => Later(animator.AnimatePress, animator.AnimateRelease),
            animator => IsAtScale(animator.HighlightGraphics[0].Rect, 1)
        );
        AddTile<ButtonHoverAnimator>(
            "Hover",
            animator => animator.AnimateShowHoverEffect(),
            animator => !animator.Glow!.Object.Active && IsAtScale(animator.ScalingRect!, 1)
        );
        // Opening starts from the callback of closing, so the two don't overlap and the window
        // ends fully visible.
        AddTile<PopWindowAnimator>(
            "Pop",
            animator => animator.AnimateClose(() => animator.AnimateOpen()),
            animator => animator.Group.Alpha == 1
        );
        AddTile<CustomizationWindowAnimator>(
            "Waves",
            animator => animator.AnimateOpen(),
            animator => animator.CardsHolder.Children.All(card => card.Get<CanvasGroup>()!.Alpha == 1)
        );
        AddTile<UpgradeWindowAnimator>(
            "Upgrade",
            animator => animator.Click(),
            animator => animator.GroupRewards.Active && !animator.GroupPreview.Active
        );
        AddTile<ChooseGameModeCardAnimator>(
            "ModeCard",
            animator => animator.Active(),
            animator => animator.CardScale.SizeDelta == animator.ActiveSize && animator.LblDescriptionAlpha.Alpha == 1
        );
        AddTile<ChooseNameWindowAnimator>(
            "Lift",
            animator => animator.MoveUp(),
            animator => animator.PopupRect.AnchoredPosition.Y == animator.MoveUpOffset
        );
        AddTile<LevelFrontItemAnimator>(
            "Chosen",
            animator => animator.PlayChosen(),
            animator => MathF.Abs(animator.ItemTransform.Rotation.Z - animator.StartRotation) < 0.01f
        );
        // Hides the menu first, so that the later show has a way to travel back to the default
        // position.
        AddTile<SideMenuAnimator>(
            "SideMenu",
            animator => Later(animator.InstantHide, animator.AnimateShow),
            animator => animator.RectTransform.AnchoredPosition.X == animator.DefaultPositionX
        );
        AddTile<HeroStatisticCardPickupChangeAnimator>(
            "Swap",
            animator => animator.ShowChangeAnimation(),
            animator => animator.MainCardAnimator.Group.Alpha == 1 && animator.SecondaryCardAnimator.Group.Alpha == 0
        );
        AddTile<LobbyWidgetOffersAndEventsFadeContentAnimation>(
            "Swipe",
            animator => animator.Swipe(null, null, "currencies/gold", "currencies/ruby", true),
            animator => !animator.NextBackground.Enabled && animator.CurrentBackground.AnchoredPosition.X == 0
        );
    }

    void AddRewards()
    {
        // The cast cuts off fractions, so 6.9 still reads "6" and the label shows "7" only once
        // the value has reached it.
        AddTile<SliderAnimator>(
            "Slider",
            animator => animator.Animate(0, 7, 0, 10, value => animator.Object.Find<Label>()!.Set((int)value)),
            animator => animator.Object.Find<Label>()!.Text == "7"
        );
        AddTile<TextCounterAnimator>(
            "Counter",
            animator => animator.Count(0, 100),
            animator => animator.Label.Text == "100" && IsAtScale(animator.Label.Rect, 1)
        );
        // The test expects "25", not "35": the second argument is the amount to end on, not one to
        // add to the first.
        AddTile<CurrencyAnimator>(
            "Purse",
            animator => animator.Add(10, 25),
            animator => animator.Counter!.Label.Text == "25" && IsAtScale(animator.Icon, 1)
        );
        // Thing and Goal are the two children that must be left; as long as flying items are still
        // under the object, the count is higher.
        AddTile<FlyAnimator>(
            "Fly",
            animator => animator.Animate(Part(animator, "Thing"), Part(animator, "Goal"), new Vector2(-44, -16), 5),
            animator => animator.Object.Children.Count == 2
        );
        // The end is reached when the object has switched itself off and a single child remains of
        // the burst.
        AddTile<SpreadFlyAnimator>(
            "Burst",
            animator => animator.Animate(itemsAmount: 6),
            animator => !animator.Object.Active && animator.Object.Children.Count == 1
        );
        AddTile<QuestTicketClaimAnimator>(
            "Ticket",
            animator => animator.AnimateClaim(),
            animator => Part(animator, "Tick").Object.Active && IsAtScale(animator.BouncingRect, 1)
        );
        AddTile<DispenserLoadingIndicatorAnimator>(
            "Dispenser",
            animator => Later(animator.AnimateShow, () => animator.AnimateHide()),
            animator => animator.IndicatorCanvasGroup.Alpha == 0
        );
        AddTile<StoryDojoUpgradeAnimator>(
            "Dojo",
            animator => animator.PlaySequence(),
            animator => animator.Content!.Interactable && animator.Switches[0].NextObj!.Active
        );
        // The last frame must be the one on display, which also shows that the sequence doesn't
        // jump back to its start.
        AddTile<SpriteSequenceAnimator>(
            "Frames",
            animator => animator.Play(),
            animator => animator.Image.Sprite == animator.AnimationFrames[^1]
        );
        AddTile<TintAnimator>(
            "Tint",
            animator => animator.SetState(false),
            animator => !Part(animator, "On").Object.Active
        );
    }

    void AddMatchAnimations()
    {
        AddTile<BubbleEmoteAnimator>(
            "Bubble",
            animator => animator.Animate(false),
            animator => animator.RootFade.Alpha == 0
        );
        AddTile<MatchResultAnimation>(
            "Result",
            animator => animator.PlayNextRound(),
            animator => animator.ToNextStageAlpha.Alpha == 1
        );
        AddTile<MatchResultPlayerAnimation>(
            "Passed",
            animator => animator.PlayPassed(),
            animator => animator.IconFlagAlpha.Alpha == 1 && animator.LblPlayerNameColor.Color == animator.PassedColor
        );
        AddTile<ReadyGoPopUpAnimation>(
            "ReadyGo",
            animator => Later(animator.PlayReady, animator.PlayGo),
            animator => animator.AlphaLblGo.Alpha == 0 && IsAtScale(animator.LblGo, 0.9f)
        );
    }

    void AddLoops()
    {
        // The test runs every frame and its first success is enough, so a pose that a loop merely
        // passes through can set the tick.
        AddTile<SimpleRotationCycleAnimator>(
            "Spin",
            animator => animator.StartAnimation(),
            animator => animator.RectTransform.Rotation.Length() < 0.01f
        );
        AddTile<InfiniteScrollingBgTextAnimation>(
            "Ticker",
            animator => animator.StartAnimation(),
            animator => animator.Text2.AnchoredPosition.X == 0
        );
        AddTile<ScaleLoopAnimator>(
            "Pulse",
            animator => animator.Animate(),
            animator => !animator.IsNextLoopAvailable()
        );
        AddTile<FloatingLoopAnimator>(
            "Float",
            animator => Later(animator.AnimateFloatingLoop, animator.AnimateRotationLoop),
            animator => animator.Object.Get<RectTransform>()!.AnchoredPosition.Y == -8
        );
        AddTile<ShineEffectAnimator>(
            "Shine",
            animator => animator.AnimateWithStartDelay(),
            animator => animator.MovingGlareRect.AnchoredPosition == animator.GrareEndPosition
        );
        // Starts the carousel and stops it 0.9 seconds later. The element after the middle one
        // must then stand at X 0, so Elements needs at least one entry beyond MiddleElement.
        AddTile<UIArcCarousel>(
            "Carousel",
            animator => Later(animator.StartCarousel, () => animator.StopCarousel()),
            animator => animator.Elements[animator.MiddleElement + 1].AnchoredPosition.X == 0
        );
        AddTile<SlidesRotationAnimator>(
            "Slides",
            animator => Later(animator.StartAnimation, () => animator.Stop()),
            animator => animator.MainSlide.Alpha == 1 && animator.Slides[0].Alpha == 0
        );
        AddTile<PreloaderCharacterShadowAnimation>(
            "Rings",
            animator => Later(() => animator.Enabled = true, () => animator.Stop(true)),
            animator => animator.Big.Rotation.Z == 360
        );
        // Without a material GetFloat isn't called and the comparison with null is false, so the
        // tile goes on waiting instead of failing.
        AddTile<MetaballShapeEffector>(
            "Blobs",
            animator => animator.Enabled = true,
            animator => animator.Graphic!.Material?.GetFloat("_BallsCount") == 2
        );
    }

    void AddWidgets()
    {
        const string pictures =
            "Win <quad name=icons/star color=red color=yellow angle=20 size=36/><quad atlas=currencies name=ruby/>";
        // Each quad tag counts as one glyph, so "Win " and two pictures make 4 + 2 = 6. More
        // glyphs would mean that tag text is drawn as letters.
        AddTile<TextPic>(
            "Pictures",
            widget => widget.Text = pictures,
            widget => widget.Glyphs.Length == "Win ".Length + 2
        );
        // Asks for a minimum and not an exact width, since every click runs the instantiation
        // again and nothing here removes earlier copies.
        AddTile<IncreasingContentSizeFitter>(
            "Copies",
            widget => DelayedInstantiation.Instantiate(widget.Object.Children[0], 4, 1).Run(),
            widget => widget.Object.Get<RectTransform>()!.Size.X >= 120
        );
        // Gives the content a push and waits until the velocity is exactly zero and the position
        // lies within 0.01 of the end at 0.
        AddTile<QuibScrollRect>(
            "Scroll",
            widget => widget.Velocity = new Vector2(0, 900),
            widget => widget.Velocity == default && MathF.Abs(widget.NormalizedPosition.Y) < 0.01f
        );
        // The table is initialised with this page as its source before it is told to scroll. Row
        // 60 must then be the current one and the centre row one of 60 to 62. Fewer than 12
        // children for 100 rows shows that cells are reused. A missing centre cell counts as not
        // yet ended.
        AddTile<TableView>(
            "Table",
            widget => Later(() => widget.Init(this), () => widget.ScrollToCell(60, 1)),
            widget =>
                widget.GetCurrentCellRow() == 60
                && widget.GetCurrentCellOnCenter()?.RowNumber is 60 or 61 or 62
                && widget.Scroll.Content.Object.Children.Count < 12
        );
        // Moves To from 0 to 5 in half a second. Refresh runs on each update so that the figure
        // follows the new value.
        AddTile<UIArc>(
            "Figures",
            widget => Tween.To(() => 0f, angle => widget.To = angle, 5f, 0.5f).OnUpdate(widget.Refresh),
            widget => widget.To == 5
        );
    }

    /// <summary>Calls the second action a little after the first.</summary>
    void Later(Action first, Action second)
    {
        first();
        // The delay is shorter than the second that AddTile waits before testing, so the second
        // action has normally begun by the first test. The subscription is disposed with the page.
        OnDestroyDisposables.Add(Streams.After(0.9f).Subscribe(_ => second()));
    }

    /// <summary>
    /// Needs a child of the page called by the given name, with a Button on it and the children
    /// Stage, Ended and TileName. The object to play is searched for by type under Stage.
    /// </summary>
    void AddTile<T>(string name, Action<T> play, Func<T, bool> hasEnded)
        where T : SceneBehaviour
    {
        var tile = Part(Object, name).Object;
        var subject = Part(tile, "Stage").Object.Find<T>()!;
        var tick = Part(tile, "Ended").Object;
        Part(tile, "TileName").Object.Get<Label>()!.Text = name;

        var ends = tile.Get<Button>()!
            .Clicked.Select(_ =>
            {
                // A tile that had its tick goes back to unplayed, while one still waiting is
                // counted already. With 3 left, clicking a ticked tile makes 4 and its end makes 3
                // again; clicking an unticked one leaves 3 until its end makes 2. The tick must be
                // read before it is cleared.
                _unplayed += tick.Active ? 1 : 0;
                tick.Active = false;
                play(subject);
                // Many subjects look the same before and after playing, so the first second is
                // skipped. A TweenAnimator must also have stopped playing; for other types the
                // test alone decides.
                return Streams
                    .After(1)
                    .SelectMany(Streams.EveryFrame)
                    .Where(_ => subject is not TweenAnimator { IsPlaying: true } && hasEnded(subject))
                    .Take(1);
            });
        // Switch drops the wait of the previous click when a new one comes, so a tile clicked
        // several times in a row gets one tick and lowers the counter once.
        OnDestroyDisposables.Add(
            ends.Switch()
                .Subscribe(_ =>
                {
                    tick.Active = true;
                    // Replaying a tile after all are done takes the counter from 0 to 1 and back,
                    // so the toast is published again.
                    if (--_unplayed == 0)
                        _toasts.Publish(new ToastModel(LabelModel.Literal("All at rest")));
                })
        );
    }
}
