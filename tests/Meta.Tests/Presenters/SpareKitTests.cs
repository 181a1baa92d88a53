/*
 * Builds controls by hand, or takes them from the kit, and checks rules of layout, animation,
 * culling, text markup and sound. Many tests make a control on a hidden object first, set its
 * fields and dependencies, and only then show it, because showing it is what initialises it.
 * Animations are moved on with the menu's frames, and the end state is compared with worked
 * values. The small classes at the end stand in for players, tables and factories and record what
 * is done to them.
 */
using System.Numerics;
using System.Reactive.Disposables;
using Engine.Entities;
using Engine.Rendering;
using Engine.Scenes;
using Engine.Tweens;
using Engine.UI;
using Kestro.UI;
using Kestro.UI.Base;
using Kestro.UI.StateSwitcher;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.GameFlow;
using Pexa.Meta.Platform.Audio;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Presenters.Animations;
using Pexa.Meta.Presenters.Common;
using Pexa.Meta.Presenters.Hud;
using Pexa.Meta.Presenters.Modules.Gacha;
using Pexa.Meta.Prompts;
using Pexa.Platform;

namespace Pexa.Meta.Tests;

/// <summary>Tests parts of the kit that no screen uses yet, and that the gallery can't show.</summary>
public sealed class SpareKitTests : IDisposable
{
    readonly Kit _kit = new();

    Menu Menu => _kit.Menu;

    public void Dispose() => _kit.Dispose();

    [Fact]
    public void A_composite_row_has_its_children_only_within_the_viewport()
    {
        var row = Menu.Add("Row").Add<Composite>();
        var place = row.Rect.GetWorldCornersRect();
        // This viewport shares no more than the right edge of the row, which has to count as out
        // of sight.
        var touching = place with { Min = place.Min + new Vector2(place.Size.X, 0) };
        Assert.False(Cull(touching));

        Assert.True(Cull(place));
        var child = row.Object.Children.Single();
        // A second call with the row in sight must not make the child again. By now the child has
        // made one of its own, which shows that the culling goes on into the elements.
        Assert.True(Cull(place));
        Assert.Single(child.Children);

        // Leaving the sight destroys the elements instead of hiding them, so the next call has to
        // make new ones.
        Assert.False(Cull(touching));
        Assert.True(child.IsDestroyed);
        Assert.True(Cull(place));

        bool Cull(Rect viewport) => GachaDetailsCompositeControlHelper.EnableElements([row], viewport);
    }

    [Fact]
    public void The_camera_of_the_interface_runs_behind_a_loading_screen_and_after_a_round()
    {
        using var preloader = new PreloaderProvider(new PlainPreloaders());
        var flow = Menu.Add("Flow").Add<GameFlowEventReceiver>();
        var switcher = Hidden<CoreUiCameraSwitcher>();
        // Dependencies, cameras and canvases are set while the switcher is hidden, since it uses
        // them as soon as it is shown.
        switcher.SetDependency(preloader, flow);
        switcher.MainCamera = Menu.Add("Main").Add<SceneCamera>();
        switcher.UiCamera = Menu.Add("Interface").Add<SceneCamera>();
        switcher.SwitchableUiCanvases = [Menu.Canvas];
        switcher.Object.Active = true;
        var camera = switcher.UiCamera.Camera;
        AssertOn(false);

        preloader.ShowBasicPreloader();
        AssertOn(true);
        preloader.Hide();
        AssertOn(false);
        // The end of a round is a second reason to run the camera, independent of the preloader,
        // which is hidden by now.
        flow.UpdateView(new() { State = GameFlowState.RoundIsOver });
        AssertOn(true);
        flow.UpdateView(default);
        AssertOn(false);

        // A destroyed switcher can't turn the camera on later, so it has to leave it running, and
        // as a camera of its own instead of an overlay.
        switcher.Object.Destroy();
        AssertOn(true);
        Assert.False(camera.IsOverlay);

        // Checks both sides of the switch: a camera that is on is among those drawn and is the
        // canvas's camera, and one that is off is neither.
        void AssertOn(bool isOn)
        {
            Assert.Equal(isOn, Menu.UI.Stage.Picture.Cameras.Contains(camera));
            Assert.Equal(isOn ? camera : null, Menu.Canvas.Camera);
        }
    }

    [Fact]
    public void The_parts_of_a_row_stand_side_by_side_and_make_way_for_a_longer_score()
    {
        var row = _kit.Show<LeaderboardPlayerLabelControl>("hud/LeaderboardRow");
        var mark = row.LocalPlayerMark.Get<RectTransform>()!;
        row.HorizontalLayout = row.Object.Add<LeaderboardPlayerHorizontalLayoutGroup>();
        row.HorizontalLayout.Container = row.Rect;
        row.HorizontalLayout.LeftOffset = 5;
        row.HorizontalLayout.Space = 3;
        row.HorizontalLayout.Elements =
        [
            new() { Rect = Hidden<RectTransform>() },
            new() { Rect = row.Score.Rect, Text = row.Score },
            new() { Rect = mark },
        ];
        var config = new CoreLeaderboardConfig([], false, false, false);
        using var player = new LeaderboardPlayerLabelPresentationModel(
            0,
            LabelModel.Literal("Ada"),
            7,
            1,
            true,
            config,
            false,
            UIWinCondition.Timer,
            1,
            null
        );
        row.SetBinding(player);
        var before = mark.AnchoredPosition.X;
        // The score grows from one digit to four. No frame runs before the checks, so the update
        // itself has to lay out the row again.
        player.UpdateScore(7777, 1, false);

        Assert.Equal(5, row.Score.Rect.AnchoredPosition.X);
        Assert.Equal(5 + row.Score.PreferredWidth + 3, mark.AnchoredPosition.X);
        // The row ends where the mark ends, with no gap after the last part.
        Assert.Equal(mark.AnchoredPosition.X + mark.Size.X, row.Rect.SizeDelta.X);
        Assert.True(mark.AnchoredPosition.X > before);
    }

    [Fact]
    public void The_frame_of_the_last_seconds_blends_no_further_than_its_two_looks()
    {
        // The values come from the view's template, so the test follows changes to the two looks.
        // No copy is put on the screen.
        var frame = Kit.All<HurryUpFrameEffector>(Menu.UI.Views!.Template("hud/Score")).Single();
        var (min, max) = (frame.MinEffectParameters, frame.MaxEffectParameters);
        var middle = frame.GetBlendEffectParameters(min, max, 0.5f);
        // A share of 3 would go far past the second look if the blend were not held to the range
        // from 0 to 1.
        var beyond = frame.GetBlendEffectParameters(min, max, 3);

        Assert.Equal((min.RectOffset + max.RectOffset) / 2, middle.RectOffset);
        Assert.Equal(max.ParticlesStartSpeed, beyond.ParticlesStartSpeed);
        Assert.Equal(
            max.MaterialPropertyValues.Select(one => one.Value),
            beyond.MaterialPropertyValues.Select(one => one.Value)
        );
    }

    [Fact]
    public void A_table_that_is_made_in_code_reuses_its_cells_and_tells_of_a_click_once()
    {
        var rows = new Rows();
        var table = Menu.Add("Table").Add<TableView>();
        table.Scroll = table.Object.Add<TableViewScroll>();
        table.Scroll.Init();
        // The template is hidden, so it does not itself appear as a row. It is given before Init,
        // together with a scroll that is ready.
        table.CellTemplate = Hidden<TableViewCell>().Object;
        table.Init(rows);
        table.ScrollToCell(50);
        Menu.Frames(2);
        var cells = table.Scroll.Content.Object.Children.Count;
        // A second call for the same position must find the cells in place and add none.
        table.CreateCells();
        Assert.Equal(cells, table.Scroll.Content.Object.Children.Count);

        var clicked = new List<int>();
        var middle = table.GetCurrentCellOnCenter()!;
        middle.ClickEvent += clicked.Add;
        // The event is told for the first of two clicks only. Row 51, not the 50 that was scrolled
        // to, is the one at the centre.
        middle.OnPointerClick(new(default));
        middle.OnPointerClick(new(default));
        Assert.Equal([51], clicked);

        table.DestroyAllCells();
        Assert.Empty(table.Scroll.Content.Object.Children);
        // The scroll position outlives the cells, so making them anew brings back the same row at
        // the centre.
        table.CreateCells();
        Assert.Equal(51, table.GetCurrentCellOnCenter()!.RowNumber);
    }

    [Fact]
    public void A_long_row_stays_selected_until_its_start_is_half_its_length_away()
    {
        var table = Menu.Add("Table").Add<TableView>();
        table.Scroll = table.Object.Add<TableViewScroll>();
        table.Scroll.Init();
        table.CellTemplate = Hidden<TableViewCell>().Object;
        table.Init(new Rows { SecondRow = 200 });
        // Row 0 starts at 0, row 1 at 40 and row 2 at 240, and half of row 1 is 100. At 10 and 130
        // its start is 30 and 90 away, so it is still selected. At 150 it is 110 away and row 2
        // takes over.
        foreach (var (position, selected) in new[] { (0, 0), (40, 1), (10, 1), (130, 1), (150, 2), (250, 2) })
        {
            table.SetPosition(position);
            // The selection is read after the frames, since it is worked out from the position as
            // they run.
            Menu.Frames(2);
            Assert.Equal(selected, table.GetCurrentCellRow());
        }
    }

    [Fact]
    public void Two_scrollbars_leave_their_corner_free()
    {
        var scroll = Menu.Add("Scroll").Add<QuibScrollRect>();
        scroll.Viewport = Menu.Add("View", 0, scroll.Object).Get<RectTransform>();
        scroll.Content = Menu.Add("Content", 0, scroll.Viewport!.Object).Get<RectTransform>()!;
        // Larger than the view in both directions, so that both bars are needed.
        scroll.Content.SizeDelta = new(900);
        scroll.HorizontalScrollbar = Bar();
        scroll.VerticalScrollbar = Bar();
        scroll.HorizontalScrollbarVisibility = scroll.VerticalScrollbarVisibility =
            ScrollbarVisibility.AutoHideAndExpandViewport;
        Menu.Frames(2);

        // Each bar is 10 thick. The viewport gives up that much on both sides, and each bar ends
        // before the other begins.
        var room = scroll.Object.Get<RectTransform>()!.Size - new Vector2(10);
        Assert.Equal(room, scroll.Viewport.Size);
        Assert.Equal(room, new(scroll.HorizontalScrollbar.Rect.Size.X, scroll.VerticalScrollbar.Rect.Size.Y));

        Scrollbar Bar()
        {
            var bar = Menu.Add("Bar", 0, scroll.Object).Add<Scrollbar>();
            bar.Rect.SizeDelta = new(10);
            bar.Handle = Menu.Add("Handle", 0, bar.Object).Get<RectTransform>()!;
            return bar;
        }
    }

    [Fact]
    public void Baked_anchors_spread_children_with_their_container()
    {
        var baker = Menu.Add("Container").Add<UIContainerItemsAnchorsBaker>();
        baker.RectTransform = baker.Object.Get<RectTransform>()!;
        var child = Menu.Add("Child", 25, baker.Object).Get<RectTransform>()!;
        baker.GetAllChildRects();
        // Turns the child's place into anchors relative to the container, so doubling the
        // container moves it from 25 to 50.
        baker.BakeItemsAnchores();
        baker.RectTransform.SizeDelta *= 2;
        Assert.Equal(50, child.LocalPosition.X);

        // Going back to default anchors must not move the child: the 50 it got from its anchors
        // now stands in its own position.
        baker.SetDefaultAnchores();
        Assert.Equal(new Vector2(50, 0), child.AnchoredPosition);
    }

    /// <summary>
    /// From 0 towards 100, this screen gets 57.3 of the way, compared to one decimal.
    /// </summary>
    [Fact]
    public void A_long_screen_moves_an_object_part_of_the_way_to_its_place_on_the_longest()
    {
        var fixer = Hidden<UIIphoneXFixer>();
        // Set while the object is hidden, because the place is worked out when it is shown.
        fixer.AnchorePositionOnXIphone = new(100, 0);
        fixer.Object.Active = true;
        Assert.Equal(57.3, fixer.Object.Get<RectTransform>()!.AnchoredPosition.X, 1);
    }

    [Fact]
    public void A_container_leaves_room_for_hints_by_the_shape_of_the_screen_unless_it_is_a_phone()
    {
        var screen = new ScreenUtils();
        var page = Menu.Add("Page").Get<RectTransform>()!;
        page.Fill();
        var container = Hidden<MetaContainerPresenter>();
        container.SetDependency(screen);
        container.Component = container.Object.Add<RectTransformSizeStatesComponent>();
        container.Component.States = [new() { Target = page, States = [Size("HintPanel"), Size("Fullscreen")] }];
        container.Switcher = container.Object.Add<CompositeStateSwitcher>();
        container.StretchContainers =
        [
            Insets(screen.AspectRatio.Value + 0.02f, 10),
            Insets(screen.AspectRatio.Value + 0.005f, 40),
        ];
        container.Object.Active = true;
        Menu.Frames();
        Assert.Equal(40, page.OffsetMin.X);

        // No frame runs after this, so the change of platform has to reach the container by
        // itself. On a phone no room is kept for hints.
        screen.OverridePlatform(mobile: true);
        Assert.Equal(0, page.OffsetMin.X);

        // Both states hold an empty size, so the insets measured above can't come from them.
        static RectTransformSizeDeltaState Size(string name) => new() { Name = name, Value = new() };
        StretchContainer Insets(float ratio, float left) =>
            new() { AspectRatio = ratio, ObjectSettings = [new() { Target = page.Object, Left = left }] };
    }

    [Fact]
    public void A_wipe_that_is_told_to_stop_in_the_middle_completes_there_and_can_run_again()
    {
        var wipe = _kit.Show<TransitionScreenAnimator>("navigation/Wipe");
        // The wipe ends while the screen is still covered, which is why the blot is active at the
        // end.
        wipe.TestStopOnMiddle = true;
        var story = "";
        // The second run begins from the state the first one stopped in. Both callbacks must come
        // once in each run and in this order.
        for (var i = 0; i < 2; i++)
        {
            wipe.AnimateTransition(default, onComplete: () => story += "end ", onMiddle: () => story += "middle ");
            Menu.Frames(20);
        }

        Assert.Equal("middle end middle end ", story);
        Assert.True(wipe.Blot.Object.Active);
    }

    [Theory]
    [InlineData(TextPic.ImageAlignment.Bottom, 0)]
    [InlineData(TextPic.ImageAlignment.Middle, 0.5f)]
    [InlineData(TextPic.ImageAlignment.Top, 1)]
    public void Letters_rise_towards_a_picture_that_is_higher_in_their_own_line_alone(
        TextPic.ImageAlignment alignment,
        float share
    )
    {
        var text = Menu.Add("Text").Add<TextPic>();
        text.Size = 20;
        text.VerticalImageAlignment = alignment;
        text.Text = "A<quad name=icons/coin size=60/>\nB";

        // From the lower edge of the picture to the base line of the letter, and the same for the upper edges.
        var (letter, picture, alone) = (text.Glyphs[0], text.Glyphs[1], text.Glyphs[2]);
        // The picture of size 60 reaches from 12 below its base line to 54 above, and the letter
        // of size 20 is 14 high. That leaves 66 - 14 = 52 to share: none of it is below the letter
        // for Bottom, 26 for Middle and the whole for Top.
        var below = letter.Position.Y - (picture.Position.Y - 0.2f * 60);
        var above = picture.Position.Y + 0.9f * 60 - (letter.Position.Y + 0.7f * 20);
        Assert.Equal(share, below / (below + above), 0.01f);
        // The line without a picture ignores the alignment: its letter is centred, with the base
        // line half of 14, so 7, below the middle.
        Assert.Equal(text.Lines[1].Top - text.Lines[1].Height / 2 - 0.35f * 20, alone.Position.Y, 0.01f);
    }

    [Fact]
    public void Letter_spacing_stands_between_all_signs_of_a_text_and_grows_with_it()
    {
        var text = Menu.Add("Text").Add<TextPic>();
        text.Text = "Ab<quad name=icons/coin/>c";
        text.Size = 40;
        var usual = text.PreferredWidth;
        text.LetterSpacing = 50;
        // Two letters, a picture and a third letter are four signs with three gaps. A spacing of
        // 50 at size 40 adds 20 to each gap, so it counts in hundredths of the size.
        Assert.Equal(usual + 3 * 20, text.PreferredWidth, 0.01f);
        text.LetterSpacing = -3;
        // A negative spacing is treated as none, so signs are not pushed together.
        Assert.Equal(usual, text.PreferredWidth, 0.01f);
    }

    /// <summary>
    /// Pictures need no closing tag. A valid text gives an empty string in place of a cleaned one.
    /// If one tag is left open, the closed ones go as well, and a closing tag ahead of its opening
    /// is invalid although their numbers match.
    /// </summary>
    [Theory]
    [InlineData("<b>a</b><sprite=x><quad name=y/>", true, "")]
    [InlineData("<b>a<i>b</i>", false, "ab")]
    [InlineData("</b>a<b>", false, "a")]
    public void Tags_that_are_not_closed_are_all_taken_out(string text, bool isValid, string cleaned) =>
        Assert.Equal((isValid, cleaned), LocalizationUtils.ProtectFromInvalidMarkup(text, deleteInvalidMarkup: true));

    [Fact]
    public void Places_where_a_line_may_end_are_coloured_outside_of_tags() =>
        Assert.Equal(
            "<color=#FF0000>a</color>\u2060<color=#FFFF00>b</color> <b>c d</b>",
            LocalizationUtils.HighlightThaiLineBreaks("a\u2060b <b>c d</b>")
        );

    [Fact]
    public void A_state_changes_the_sounds_of_a_button_and_a_gradient()
    {
        var (common, tab, press) = (Hash128.Of("common"), Hash128.Of("tab"), Hash128.Of("press"));
        var config = new ButtonSoundsConfig([new(common, ClickSoundType.Common), new(tab, ClickSoundType.SwitchTab)]);
        var ear = new Ear();
        var click = Hidden<SoundButton>();
        var touch = Hidden<SoundButtonDefault>();
        var trigger = Hidden<SoundTrigger>();
        var fill = Hidden<GeneratedGradient>();
        var red = new Gradient([new(new Color(1, 0, 0), 0)]);
        click.SetDependency(ear, config);
        touch.SetDependency(ear, config);
        trigger.SetDependency(ear, config);
        var look = Menu.Add("Look");
        look.Add<SoundButtonStateComponent>().States =
        [
            new() { Target = click, States = [new() { Name = "Tab", Value = ClickSoundType.SwitchTab }] },
        ];
        look.Add<SoundButtonDefaultStateComponent>().States =
        [
            new() { Target = touch, States = [new() { Name = "Tab", PressSound = press }] },
        ];
        // The trigger is missing from the states set up here, so it serves as the control that has
        // to keep its common sound.
        look.Add<GeneratedGradientStateComponent>().States =
        [
            new() { Target = fill, States = [new() { Name = "Tab", Value = red }] },
        ];

        // The switch comes before the sounds, as the state only sets which sound is used and plays
        // nothing. The click looks its sound up by type, while the touch gets one directly.
        look.Add<CompositeStateSwitcher>().SwitchState("Tab");
        click.PlayOnClickSound();
        touch.OnPointerDown(new(default));
        trigger.OnPointerDown(new(default));

        Assert.Equal([tab, press, common], ear.Heard);
        Assert.Same(red, fill.Gradient);
    }

    [Fact]
    public void Effects_in_turn_start_a_frame_apart_at_least_and_those_without_a_start_are_shown_anew()
    {
        // The flip book is hidden and has a Play to call. The sparks have none, so they are
        // switched off and on, and their count is 1 from the start because they were added to a
        // visible object.
        var (first, last) = (Hidden<FlipBook>(), Menu.Add("Sparks").Add<Sparks>());
        var group = Menu.Add("Group").Add<SpriteSequenceGroupAnimator>();
        group.Players = [first.Object, last.Object];
        group.Mode = SpriteSequenceGroupAnimator.PlayMode.InSequence;
        group.SequenceDelay = 0;

        group.PlayAll();
        // The first player is shown and started within the call. The second is still at its old
        // count and follows a frame later, although the delay is 0.
        Assert.Equal((true, 1, 1), (first.IsRunning, first.Plays, last.Plays));
        Menu.Frames();
        Assert.Equal((1, 2), (first.Plays, last.Plays));
    }

    [Fact]
    public void Copies_are_made_a_few_a_frame_and_fade_in_one_after_the_other()
    {
        var (row, told) = (Menu.Add("Row"), "");
        // Copies three, two a frame. Nothing is made before Run, so the callback and the parent
        // can still be set in the chain.
        DelayedInstantiation
            .InstantiateWithFadeIn(Hidden<Fading>().Object, 3, 2, () => told += "last ")
            .OnDoneAction(() => told += "all ")
            .SetParent(row)
            .Run();
        Assert.Equal((2, ""), (row.Children.Count, told));
        Menu.Frames(1);
        // "all" is told when the third copy is made, long before the fades are over, and "last"
        // when the last fade has ended.
        Assert.Equal((3, "all "), (row.Children.Count, told));
        Menu.Frames(1);
        var alphas = row.Children.Select(copy => copy.Get<Fading>()!.Alpha).ToArray();
        // The starts are staggered, so an earlier copy is further on. The last two may still be
        // equal, as neither needs to have begun.
        Assert.True(alphas[0] > alphas[1] && alphas[1] >= alphas[2], string.Join(' ', alphas));
        Menu.Frames(8);
        Assert.All(row.Children, copy => Assert.Equal(1, copy.Get<Fading>()!.Alpha));
        Assert.Equal("all last ", told);
    }

    [Fact]
    public void A_flip_book_lists_the_frames_of_its_folder_in_order()
    {
        var book = Menu.Add("Book").Add<SpriteSequenceAnimator>();
        book.Atlas = "waiting";
        book.GetFramesFromAtlas();
        // The eight names are single digits, so order by text and by number agree here.
        Assert.Equal(Enumerable.Range(0, 8).Select(i => $"{i}"), book.AnimationFrames.Select(one => one.Name));
    }

    [Fact]
    public void A_picture_that_two_fingers_press_gets_its_own_colour_back()
    {
        var press = Menu.Add("Picture").Add<ButtonBounceAnimator>();
        press.SetDependency(_kit.Get<UIAnimationsConfig>());
        var picture = press.Object.Add<Box>();
        picture.Color = new Color(1, 0, 0);
        press.HighlightGraphics.Add(picture);

        press.AnimatePress();
        Menu.Frames(4);
        Assert.NotEqual(new Color(1, 0, 0), picture.Color);
        // The second press meets a picture that is already highlighted. If it stored the colour it
        // finds as the picture's own, the releases would bring back the highlight.
        press.AnimatePress();
        press.AnimateRelease();
        press.AnimateRelease();
        Menu.Frames(8);
        Assert.Equal(new Color(1, 0, 0), picture.Color);
    }

    [Fact]
    public void A_pace_holds_for_the_running_sequence_and_all_later_ones()
    {
        var counter = _kit.Show<TextCounterAnimator>("kit/Purse");
        counter.Count(0, 100, duration: 2);
        // Set while the count is running. At four times the pace its 2 seconds take half a second,
        // and 6 frames are enough.
        counter.SetTimeScalePermanent(4);
        Menu.Frames(6);
        Assert.Equal((100, false), (counter.CurrentValue, counter.IsPlaying));

        // The pace is not set again, so it has to be kept for this new count.
        counter.Count(0, 50, duration: 2);
        Menu.Frames(6);
        Assert.Equal((50, false), (counter.CurrentValue, counter.IsPlaying));
    }

    [Fact]
    public void The_television_can_show_each_of_its_moves_alone()
    {
        // The view holds a list of these animators, and the first will do. It is switched on
        // because it is tested without the sequence that normally shows it.
        var television = Kit.All<TvEliminationAnimator>(_kit.Show<RectTransform>("match/EliminationNews").Object)[0];
        television.Object.Active = true;
        television.TextAppearance();
        Menu.Frames(5);
        Assert.Equal((1, 1), (television.TextGroup.Alpha, television.News.Rect.Scale.X));
        television.TextDisappearance();
        Menu.Frames(5);
        Assert.Equal((0, 2), (television.TextGroup.Alpha, television.News.Rect.Scale.X));

        television.BgChangeColorFlicker(TvEliminationAnimator.QUALIFIED_STATE);
        Menu.Frames(12);
        // The colour is read from the state and not written here, so the flicker must end on
        // whatever the view defines.
        var green = television.ColorStatesComponent.GetColor(TvEliminationAnimator.QUALIFIED_STATE, television.Glass);
        Assert.Equal(green, television.Glass.Color);
    }

    [Fact]
    public void A_spent_charge_flies_out_of_its_cell_and_comes_home_and_an_unknown_flight_changes_nothing()
    {
        var charge = _kit.Show<WeaponChargeItemAnimator>("hud/Charge");
        var sky = Menu.Add("Sky");
        charge.ExternalAnimatedRectParent = sky.Get<RectTransform>();
        charge.SpendAnimationName = "Float";
        charge.AnimateSpend();
        Menu.Frames(2);
        // An unknown name is logged once. The flight that is under way goes on, with the charge
        // still under the outer parent.
        charge.AnimateSpend("Nowhere");
        Assert.Contains("'Nowhere' not found", Assert.Single(_kit.Complaints));
        Assert.Equal((sky, true), (charge.Spent.Object.Parent, charge.IsPlaying));

        // After the flight the charge is put back under its own cell, invisible, so that it can be
        // spent again.
        Menu.Frames(8);
        Assert.Equal((charge.Object, 0, 0), (charge.Spent.Object.Parent, charge.Spent.Alpha, charge.Fill.Alpha));
    }

    [Fact]
    public void A_result_that_is_shown_anew_tells_once_that_it_has_come_in()
    {
        var result = _kit.Show<MatchResultAnimation>("hud/RoundResult");
        var ends = 0;
        result.OnContinueAnimationFinished.Subscribe(_ => ends++);
        result.PlayContinue();
        Menu.Frames(4);
        // Interrupts the first run before its end. The event of that run must be dropped, or the
        // count would be 2.
        result.PlayContinue();
        Menu.Frames(12);
        Assert.Equal((1, 1, 0), (ends, result.DialogAlpha.Alpha, result.ToNextStageAlpha.Alpha));
    }

    [Fact]
    public void A_panel_that_is_set_at_once_stands_where_its_move_ends()
    {
        var bar = _kit.Show<WeaponBarAnimator>("hud/ItemPanel");
        AssertAlike(bar.Group, bar.Group, bar.AnimateShow, bar.SetShow, bar.SetHidden);
        // Hiding is tested the other way round: it is set directly to hidden after it was set to
        // shown, and the delay must fit into the frames that are run.
        AssertAlike(bar.Group, bar.Group, () => bar.AnimateHide(withDelay: true), bar.SetHidden, bar.SetShow);

        var menu = Menu.Add("Panel").Add<SideMenuAnimator>();
        // This panel is put together by hand, and its position and its fading belong to two
        // different components.
        menu.RectTransform = menu.Object.Get<RectTransform>()!;
        menu.EffectsCanvasGroup = menu.Object.Add<CanvasGroup>();
        menu.HiddenPositionX = 200;
        AssertAlike(menu.RectTransform, menu.EffectsCanvasGroup, menu.AnimateShow, menu.InstantShow, menu.InstantHide);

        // Runs the move to its end and notes the pose, sets the opposite, then sets the pose
        // directly and compares. The order matters: without the step away, a setter that does
        // nothing would pass. Poses are compared exactly, so the move has to land on the same
        // numbers as the setter.
        void AssertAlike(SceneBehaviour moved, CanvasGroup faded, Action move, Action set, Action setAway)
        {
            move();
            Menu.Frames(16);
            var end = Pose();
            setAway();
            Assert.NotEqual(end, Pose());
            set();
            Assert.Equal(end, Pose());

            (Vector2, float) Pose() => (moved.Object.Get<RectTransform>()!.AnchoredPosition, faded.Alpha);
        }
    }

    /// <summary>Returns a control on a hidden object. It is initialised when the object is shown.</summary>
    T Hidden<T>()
        where T : SceneBehaviour, new()
    {
        // The object is switched off before the control is added, which leaves the caller time to
        // set fields. Showing it is up to the caller, and templates are left hidden.
        var holder = Menu.Add(typeof(T).Name);
        holder.Active = false;
        return holder.Add<T>();
    }

    sealed class Composite : GachaDetailsCompositeControl<IPoolablePresentationModel>
    {
        protected override void OnModelUpdate(IPoolablePresentationModel model, CompositeDisposable modelBindings) { }

        /// <summary>
        /// Each element makes another one of its kind, so the nesting has no end of its own and
        /// goes only as deep as the culling asks for.
        /// </summary>
        protected override IReadOnlyList<IGachaDetailsCompositeControl> CreateElements() =>
            [Stage.Create("Child", Object).Add<Composite>()];
    }

    /// <summary>
    /// Counts its starts without showing anything, for groups that look for players with a Play
    /// method.
    /// </summary>
    sealed class FlipBook : SceneBehaviour, ISpriteSequence
    {
        public int Plays { get; private set; }

        public void Play() => Plays++;
    }

    sealed class Fading : SceneBehaviour, IFadeable
    {
        /// <summary>
        /// Starts out visible, so a copy is seen to fade in only if its alpha is lowered first.
        /// </summary>
        public float Alpha = 1;

        public void SetAlpha(float alpha) => Alpha = alpha;

        public Tween FadeIn(float duration) => Tween.To(() => Alpha, SetAlpha, 1, duration);
    }

    /// <summary>
    /// Has no Play on purpose of the interface; being enabled is its only start, so that is what is
    /// counted.
    /// </summary>
    sealed class Sparks : SceneBehaviour
    {
        public int Plays { get; private set; }

        protected override void OnEnabled() => Plays++;
    }

    sealed class Ear : IMetaAudioPlayer
    {
        /// <summary>
        /// Keeps the sounds in the order they were played, repeats included.
        /// </summary>
        public List<Hash128> Heard { get; } = [];

        public void PlayOneShotSound(Hash128 sound) => Heard.Add(sound);
    }

    sealed class Rows : ITableViewDataSource
    {
        public float SecondRow { get; init; } = 40;

        public int NumberOfRowsInTableView(TableView table) => 100;

        /// <summary>
        /// Rows are 40 long except the one with index 1, which takes SecondRow. With the default
        /// the table is even.
        /// </summary>
        public float SizeForRowInTableView(TableView table, int row) => row == 1 ? SecondRow : 40;

        /// <summary>
        /// Cells come from the table's own pool, so the source makes none itself.
        /// </summary>
        public TableViewCell CellForRowInTableView(TableView table, int row) => table.ReusableCellForRow(row)!;
    }

    sealed class PlainPreloaders : IPreloaderPresentationModelFactory
    {
        public IBasicPreloaderPresentationModel CreateBasicPreloader(ILabelModel? label, bool shouldShowProgress) =>
            new BasicBasicPreloaderPresentationModel(null!, label, shouldShowProgress);

        /// <summary>
        /// The tests show the basic preloader only, and a call that gets here fails loudly instead
        /// of returning an empty model.
        /// </summary>
        public ISelectLevelPreloaderPresentationModel CreateSelectLevelPreloader(
            string map,
            IEnumerable<string> mapPool,
            LevelSelectState state,
            int players
        ) => throw new NotSupportedException();
    }
}
