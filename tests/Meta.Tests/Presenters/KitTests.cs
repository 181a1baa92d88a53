/*
 * Drives single controls of the kit through a small menu and compares what they show, tell or
 * scroll to with worked values. A test usually takes a control by its path from the kit, binds a
 * model to it, lets frames pass or moves the pointer, and reads the control back. Time in the
 * countdown comes from a clock that the test sets, while animations move on with the menu's
 * frames. Some tests call text helpers directly and need no control.
 */
using System.Numerics;
using System.Reactive.Linq;
using Engine.Input;
using Engine.UI;
using Kestro.Mediator;
using Kestro.UI.Base;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.Localization;
using Pexa.Meta.Models.Profile;
using Pexa.Meta.Platform.MetaInputService;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Presenters.Animations;
using Pexa.Meta.Presenters.Common;
using Pexa.Meta.Presenters.Hud;
using Pexa.Meta.Presenters.Settings;
using Pexa.Meta.State;
using Quorl;
using static Pexa.Meta.PresentationModels.CurrencyConstants;

namespace Pexa.Meta.Tests;

/// <summary>Tests what the journeys through the kit can't see.</summary>
public sealed class KitTests : IDisposable
{
    readonly Kit _kit = new();

    public void Dispose() => _kit.Dispose();

    /// <summary>
    /// The place is also the number in the nickname, so a cell can be recognised by its text.
    /// </summary>
    static AvatarWithNicknamePresentationModel Row(int place)
    {
        var look = new ProfileCustomization(null, null, null, null, null, null);
        return new(new AvatarPresentationModel(look, look), $"Player {place}", place);
    }

    RecycleCollectionPresentationModel Rows(int count, bool centered = false) =>
        new([.. Enumerable.Range(0, count).Select(Row)], false, _kit.Get<IItemSizeProvider>(), centered);

    [Fact]
    public void A_row_of_results_that_is_used_again_tells_no_old_news()
    {
        var row = _kit.Show<RoundResultPlayerInfoControl>("hud/ResultPlayer");
        var winner = new RoundResultPlayerModel { IsLocalPlayer = true, IsWinner = true };
        row.SetBinding(new RoundResultPlayerInfoPresentationModel(winner, RoundResultPlayerState.Solo));
        Assert.True(row.GoodNews.Active);

        // Unbinding also hides the row. It is shown again by hand, as a pool would do, to see
        // whether the good news of the last winner is left over.
        row.UnbindAndDisableSceneObject();
        row.Object.Active = true;
        Assert.False(row.GoodNews.Active);
    }

    [Fact]
    public void A_label_shows_keys_formats_and_names_in_turn_and_reads_no_name_as_markup()
    {
        // One control goes through the steps in order, so whatever a step leaves behind would show
        // in the next.
        var control = _kit.Show<LabelControl>("kit/Label");
        (ILabelModel Model, string Text, int Letters)[] steps =
        [
            (LabelModel.Alias("claim"), "Claim", 5),
            (LabelModel.Literal("<b>Al</b>"), "<b>Al</b>", 9),
            (new LabelModel("<b>{0}</b>", false, ["Al"]), "<b>Al</b>", 2),
            (LabelModel.Alias("nowhere", "1", "2"), "err_nowhere args: 1, 2", 22),
        ];
        // The second and third steps have the same text, and only the glyphs tell them apart: the
        // literal draws its tags, 3 + 2 + 4 = 9 signs, while the format reads them as markup and
        // draws 2.
        foreach (var (model, text, letters) in steps)
        {
            control.SetBinding(model);
            Assert.Equal(
                (text, letters, model.IsAlias),
                (control.Label.Text, control.Label.Glyphs.Length, control.Label.HasAlias)
            );
        }
    }

    /// <summary>
    /// With a limit of 10, "one two " takes 8 and "three" no longer fits, while "three four" fills
    /// its line exactly. A word of 19 letters is not split, and the " b" after it stays on its
    /// line. A Windows line end becomes a plain one.
    /// </summary>
    [Theory]
    [InlineData("one two three four", "one two \nthree four")]
    [InlineData("a unbreakablewordhere b", "a \nunbreakablewordhere b")]
    [InlineData("short\r\nlines", "short\nlines")]
    public void Long_lines_are_cut_after_spaces(string text, string cut) =>
        Assert.Equal(cut, LocalizationHelper.WordWrap(10, text));

    [Fact]
    public void Scripts_without_spaces_get_places_to_break_and_tags_keep_their_case()
    {
        // Only the second full stop gets a place to break; the first is left as it is.
        Assert.Equal("あいう。えお。 かき", LocalizationHelper.FormatAsianLanguageString("あいう。えお。かき"));
        // The name inside the tag has to keep its case, or the picture would not be found by it.
        Assert.Equal(
            "WIN <sprite=icons/coin> NOW",
            LocalizationHelper.UpdateTextCase("Win <sprite=icons/coin> now", LocalizationTextCase.Upper)
        );

        var shown = "";
        // The last function plays the layout and returns where lines start. At first the second
        // line starts at 6, the "f" inside "defgh". The break is moved back to the mark after
        // "abc", and with the new line sign at 4 the second line starts at 5, the "d".
        var broken = LocalizationHelper.UpdateThaiLineBreaks(
            "abc\u2060defgh",
            text => shown = text,
            () => [0, shown.Contains('\n') ? 5 : 6]
        );
        Assert.Equal("abc\u2060\ndefgh", broken);
    }

    /// <summary>
    /// The state gets the full 301 at once, and the claims of 113 and 188 add up to it. Without
    /// frames before, the wallet starts from 0; after 200 frames it already shows 301 and has to
    /// stay there, not count the rewards again.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(200, 301)] // The wallet has counted behind the reward window.
    public void The_wallet_only_rises_while_two_rewards_fly_into_it(int framesBefore, int shownBefore)
    {
        var state = new PlayerState(PlayerConverter.Convert(new pexaDTO.Player()));
        var claims = _kit.Get<ICurrencyAnimationClaimModel>();
        var prefs = new PlayerPrefsJSONBase("test", new NoFile());
        var purse = _kit.Show<PlayerCurrencyControl>("kit/Purse");
        purse.SetBinding(new PlayerCurrencyModel(GOLD, 0, state, prefs, _kit.Get<IMediator>(), claims));

        // The money is added before the claims, so the wallet must hold back what is still flying.
        state.Change(player => player.AddCurrency(new pexaDTO.Currency { Type = GOLD, Amount = 301 }));
        _kit.Menu.Frames(framesBefore);
        claims.Claim(GOLD, 113, purse.Icon.Rect);
        _kit.Menu.Frames();
        // The second claim comes a step after the first, so it meets a count that is already
        // running.
        claims.Claim(GOLD, 188, purse.Icon.Rect);
        var shown = new List<int>();
        for (var frame = 0; frame < 60; frame++)
        {
            _kit.Menu.Frames();
            shown.Add(int.Parse(purse.Amount!.Text));
        }

        // A list equal to its own sorted copy has no step down. Together with the first and last
        // values this rules out a drop to a partial sum.
        Assert.Equal(shown.Order(), shown);
        Assert.Equal((shownBefore, 301), (shown[0], shown[^1]));
    }

    /// <summary>
    /// Reads as if nothing was stored and drops what is written, so no earlier amount gets into the
    /// test.
    /// </summary>
    sealed class NoFile : ILocalPrefsIOController<string>
    {
        public string? Read(string fileName) => null;

        public void WriteFile(string fileName, string data) { }
    }

    [Fact]
    public void A_countdown_shows_zero_and_expires_once()
    {
        var timer = _kit.Show<PexaTimerLabel>("kit/Timer");
        var clock = new Clock();
        var expiries = 0;
        timer.OnTimerExpired += () => expiries++;
        timer.ShowTimerToDate(clock.Time.AddSeconds(2), left => $"{left.TotalSeconds}", clock);
        // The end is 2 seconds ahead and each round takes one away, so 1 and 0 are left, then less
        // than nothing. Expiry comes in the round after zero is reached, the text stays at "0",
        // and a further round doesn't repeat the event.
        foreach (var (text, expired) in new[] { ("1", 0), ("0", 0), ("0", 1), ("0", 1) })
        {
            clock.Time = clock.Time.AddSeconds(1);
            // Frames don't move the clock; they only give the label time to read it again.
            _kit.Menu.Frames(8);
            Assert.Equal((text, expired), (timer.Label.Text, expiries));
        }
    }

    /// <summary>
    /// 2.5 goes down to 2 and 3.5 up to 4. An hour is not split off: 3599.7 becomes 3600 seconds.
    /// </summary>
    [Fact]
    public void Plain_seconds_are_rounded_and_halves_go_to_the_even_one() =>
        Assert.Equal(
            ["2", "4", "3600"],
            new[] { 2.5, 3.5, 3599.7 }.Select(left => new TimeFormatters(null!).OnlySeconds(TimeSpan.FromSeconds(left)))
        );

    [Fact]
    public void An_animated_bar_finishes_once_for_each_value()
    {
        var model = new ProgressBarWithAnimationPresentationModel(0, 2, 10);
        var finishes = 0;
        model.FinishedAnimation.Subscribe(_ => finishes++);
        _kit.Show<ProgressBarControl>("kit/ProgressBar").SetBinding(model);
        // The bar starts at 2 and is then set to 3, 4 and 5. Frames run ahead of each change and
        // none after the last, so frames added at the end could change the count.
        for (var value = 3; value <= 5; value++)
        {
            _kit.Menu.Frames(8);
            model.SetProgress(value);
        }
        Assert.Equal(3, finishes);
    }

    [Fact]
    public void A_setting_that_is_slid_counts_a_percent_from_its_beginning()
    {
        // The range begins at 10 and is 80 long, so it ends at 90 and not at 80.
        var model = new SliderControlModel(50, 10, 80, null);
        var row = _kit.Show<SliderControl>("settings/SliderRow");
        row.SetBinding(model);
        // 42.5 becomes 43, where rounding to the even number would give 42. Positions outside of
        // the range, 0 and 100, end at its borders 10 and 90.
        foreach (var (slid, value) in new[] { (42.5f, 43), (43, 43), (0, 10), (100, 90) })
        {
            row.Bar.Value = slid;
            Assert.Equal((value, $"{value} %"), (model.ReactiveValue.Value, row.Value.Text));
        }
    }

    [Fact]
    public void A_short_list_is_updated_in_place_and_redrawn_from_its_pool()
    {
        var list = _kit.Show<CommonCollectionControl>("kit/Column");
        var model = new CommonCollectionModel([Row(1), Row(2)]);
        list.SetBinding(model);
        var cells = list.Items.ToArray();

        model.UpdateItems([Row(3), Row(4)]);
        // One item for two cells is refused as a whole: the texts stay at 3 and 4 and a single
        // complaint is logged.
        model.UpdateItems([Row(5)]);
        Assert.Equal(["Player 3", "Player 4"], cells.Select(cell => ((AvatarWithNicknameControl)cell).Nickname.Text));
        Assert.Equal("Attempt to update collection with different number of elements", Assert.Single(_kit.Complaints));

        list.SetBinding(new CommonCollectionModel([Row(6), Row(7)]));
        // Compared as sets, since the pool may hand the cells out in another order.
        Assert.Equal(cells.ToHashSet(), list.Items.ToHashSet());
    }

    [Theory]
    [InlineData(49, 0)]
    [InlineData(52, 1)]
    public void A_long_list_brings_an_item_just_into_sight(int index, int end)
    {
        var list = _kit.Show<RecycleCollectionControl>("kit/List");
        list.SetBinding(Rows(100));
        // For the start, item 50 is put at the upper edge, so 49 lies just above it. For the end,
        // item 50 begins 200 further down, and 52 reaches past the lower edge.
        list.List.ScrollPosition = list.List.PositionOf(50) - 200 * end;

        list.FocusOnItem(index);
        var edge = list.List.PositionOf(index, after: end == 1) - list.List.ScrollPosition;
        // The sight is 400 long. The item has to stop at the edge it came from, with at most 24 to
        // spare, and not in the middle.
        Assert.InRange(edge, end == 0 ? 0 : 376, end == 0 ? 24 : 400);

        var position = list.List.ScrollPosition;
        // This is item 50 or 51, which is in sight already. Neither it nor 100, one past the last
        // index, may move the list.
        list.FocusOnItem(51 - (1 - end));
        list.FocusOnItem(100);
        Assert.Equal(position, list.List.ScrollPosition);
    }

    [Fact]
    public void A_shelf_centres_few_cells_and_scrolls_many()
    {
        var shelf = _kit.Show<RecycleCollectionControl>("kit/Shelf");
        shelf.SetBinding(Rows(3, centered: true));
        _kit.Menu.Frames(2);
        // The middle one of three cells begins half a cell, 44, before the centre at 450. Nothing
        // needs scrolling, so scrolling is off.
        Assert.Equal((450 - 44, false), (shelf.List.PositionOf(1), shelf.List.Scroll.Enabled));

        // The same shelf is bound again, so the centring and the disabled scroll of the short row
        // must both be undone.
        shelf.SetBinding(Rows(30, centered: true));
        Assert.Equal((32, true), (shelf.List.PositionOf(0), shelf.List.Scroll.Enabled));
    }

    [Fact]
    public void A_grid_centres_its_last_line_and_a_pad_finds_its_way()
    {
        var grid = _kit.Show<GridCommonCollectionControl>("kit/Grid");
        // An unbound grid has no first element and answers null instead of throwing.
        Assert.Null(grid.GetFirst());
        var model = new CommonCollectionModel(Enumerable.Range(0, 5).Select(Row));
        grid.SetBinding(model);
        // Five items in lines of four leave item 4 alone in the second line, in column 0 but drawn
        // at the centre. Going down from item 0 still leads to it, so the pad goes by line and
        // column.
        Assert.Equal(0, grid.Items[4].Rect.LocalPosition.X);
        Assert.Equal((1, 0), (grid.GetElementRow(model.Items[4]), grid.GetElementColumn(model.Items[4])));
        Assert.Same(model.Items[4], grid.GoTowards(model.Items[0], Utils.GridNavigator.GridNavDirection.Down));
        Assert.Same(model.Items[2], grid.GoTowards(model.Items[1], Utils.GridNavigator.GridNavDirection.Right));
    }

    [Fact]
    public void A_key_presses_one_button_only()
    {
        var presses = "";
        Button("M", UiKeyCommand.Continue, -200);
        Button("O", UiKeyCommand.Empty, 200);
        _kit.Menu.Frames();

        // The click presses "O" but must not make it the target of the next key, which goes to "M"
        // because Space is that button's own.
        _kit.Menu.Click(200);
        _kit.Menu.Tap(Key.Space);
        Assert.Equal("OM", presses);

        // With the ring on the other one, the key is that one's.
        _kit.Menu.Tap(Key.RightArrow);
        _kit.Menu.Tap(Key.Space);
        Assert.Equal("OMO", presses);

        void Button(string letter, UiKeyCommand key, float x)
        {
            var model = new ButtonModel(key);
            model.OnClick.Subscribe(_ => presses += letter);
            var control = _kit.Show<ButtonControl>("kit/Button");
            control.Button.Rect.AnchoredPosition = new Vector2(x, 0);
            control.SetBinding(model);
        }
    }

    [Theory]
    [InlineData(TooltipAlignment.Horizontal, 470, 220)]
    [InlineData(TooltipAlignment.Vertical, -470, 220)]
    [InlineData(TooltipAlignment.Vertical, 470, -220)]
    public void A_tooltip_in_a_corner_stays_inside_and_clear_of_its_parent_until_that_moves(
        TooltipAlignment side,
        float x,
        float y
    )
    {
        var trigger = _kit.Show<PexaTooltipTrigger>("kit/InfoButton");
        var widget = _kit.Show<RectTransform>("kit/Overlays").Object.Find<TooltipWidget>()!;
        var parent = trigger.Object.Get<RectTransform>()!;
        parent.AnchoredPosition = new Vector2(x, y);
        trigger.TooltipAlignment = side;
        // The content is given as a function, so it can be made when the tooltip is shown and not
        // at binding.
        trigger.SetBinding(() =>
            new DescriptionTooltipData(null, LabelModel.Literal("Two or three words"), DescriptionTooltipSizeType.Large)
        );
        _kit.Menu.Frames();

        trigger.ShowTooltip();
        _kit.Menu.Frames(4);
        var box = QuorlRectTransformUtility.RectTransformToScreenSpace(
            widget.CurrentTooltipPresenter!.Object.Get<RectTransform>()!
        );
        Assert.True(_kit.Menu.UI.SafeArea.Contains(box.Min) && _kit.Menu.UI.SafeArea.Contains(box.Max));
        var overlap = box.Within(QuorlRectTransformUtility.RectTransformToScreenSpace(parent)).Size;
        // The area of the overlap is zero as soon as one side is, so a tooltip that just touches
        // its parent passes.
        Assert.Equal(0, overlap.X * overlap.Y);

        // A small move of the parent is enough to close the tooltip, and the trigger must be ready
        // for the next click.
        parent.AnchoredPosition += new Vector2(0, 20);
        _kit.Menu.Frames();
        Assert.Null(widget.CurrentTooltipPresenter);
        Assert.True(trigger.IsClickable);
    }

    [Fact]
    public void A_wheel_tells_its_slices_clockwise_from_the_top()
    {
        var wheel = _kit.Menu.Add("Wheel");
        wheel.Get<RectTransform>()!.SizeDelta = new Vector2(300);
        wheel.Add<Box>();
        var detector = wheel.Add<RadialPointerDetector>();
        detector.Segments = 4;
        detector.Center = _kit.Menu.Add("Hub", parent: wheel).Get<RectTransform>()!;
        detector.Provide(out var slices);
        var story = "";
        slices.Entered.Subscribe(slice => story += $"+{slice}");
        slices.Exited.Subscribe(slice => story += $"-{slice}");

        // Offsets are from the wheel's centre with y pointing down: upper right is slice 0, lower
        // right 1 and upper left 3. The second point stays within slice 0 and tells nothing. The
        // fourth, about 7 from the centre, belongs to no slice, so slice 1 is left and none
        // entered.
        foreach (var offset in new Vector2[] { new(60, -60), new(70, -60), new(60, 60), new(5, 5), new(-60, -60) })
        {
            _kit.Menu.Devices.MousePosition = new Vector2(500, 250) + offset;
            _kit.Menu.Frames();
        }
        Assert.Equal("+0-0+1-1+3", story);
    }

    /// <summary>
    /// From 50 pixels on, a drag counts as a swipe. Moving the pointer to the right tells of a
    /// swipe to the left, and the other way round.
    /// </summary>
    [Theory]
    [InlineData(49, "click")]
    [InlineData(50, "to the left")]
    [InlineData(-50, "to the right")]
    public void A_short_drag_is_a_click_and_a_long_one_a_swipe(float pixels, string expected)
    {
        var swiper = _kit.Show<UiSwiper>("lobby/ActivityBanner");
        var story = "";
        swiper.OnClick.Subscribe(_ => story += "click");
        swiper.OnSwipeLeft.Subscribe(_ => story += "to the left");
        swiper.OnSwipeRight.Subscribe(_ => story += "to the right");

        // The drag is a press, a move while held and a release in the same place, one step each.
        foreach (var (x, isDown) in new[] { (500, true), (500 + pixels, true), (500 + pixels, false) })
        {
            _kit.Menu.Devices.MousePosition = new Vector2(x, 250);
            _kit.Menu.Devices.Set(MouseButton.Left, isDown);
            _kit.Menu.Frames();
        }
        Assert.Equal(expected, story);
    }

    [Fact]
    public void A_count_that_is_continued_goes_on_from_where_it_is()
    {
        var counter = _kit.Show<TextCounterAnimator>("kit/Purse");
        counter.ContinueCurrentCount(0, 100, 1);
        _kit.Menu.Frames(3);
        var reached = counter.CurrentValue;
        // The 50 are added to what the first count still had to reach, so the end is 150. The
        // value may not jump there at once, nor fall back below where it was.
        counter.ContinueCurrentCount(0, 50, 1);
        _kit.Menu.Frames();
        Assert.InRange(counter.CurrentValue, reached, 149);
        _kit.Menu.Frames(12);
        Assert.Equal(("150", false), (counter.Label.Text, counter.CounterTextBlocked));
    }

    /// <summary>
    /// Time stands still until a test sets it, which keeps the countdown apart from the speed of
    /// the test.
    /// </summary>
    sealed class Clock : ITimerLabelTimeProvider
    {
        public DateTime Time { get; set; } = DateTime.UnixEpoch;

        public DateTime Now() => Time;
    }
}
