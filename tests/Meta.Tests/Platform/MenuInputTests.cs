/*
 * Drives menu input through simulated keys, mouse and pads, and checks which device counts as
 * current, how held input repeats, what buttons and prompts are called and who receives a key. A
 * Menu supplies the devices and the services: a test sets the state of a device, then runs frames
 * so that the services can see it. The step numbers in the repeat tests count from the first frame
 * run after subscribing, and their gaps fit a frame of an eighth of a second.
 */
using System.Numerics;
using Engine.Input;
using Kestro.UIBlocker;
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Platform.MetaInputService;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Prompts;
using Pexa.Utils.GridNavigator;
using static Pexa.Meta.Platform.MetaInputService.InputDeviceType;

namespace Pexa.Meta.Tests;

public class MenuInputTests
{
    [Fact]
    public void The_device_in_use_changes_with_what_is_meant_and_takes_the_cursor_along()
    {
        using var menu = new Menu();
        var detector = menu.Services.Get<IInputDeviceDetector>();
        menu.Pad.Connected = true;
        menu.Pad.Layout = PadLayout.DualSense;
        // Both axes get the value. A stick at 0.1 is too slight to count, and the keyboard stays
        // current; 0.2 is enough to switch.
        menu.Pad.LeftStick = new Vector2(0.1f);
        Expect(KeyboardMouse);
        menu.Pad.LeftStick = new Vector2(0.2f);
        Expect(PlayStation);
        menu.Devices.Virtual("<YarvikVirtualDevice>/MoveStick").Value = Vector2.One;
        menu.Devices.MouseDelta = new Vector2(60, 0);
        Expect(PlayStation);
        // The smaller movement of 50 switches where 60 did not a frame before, so the size of one
        // frame's movement does not decide alone.
        menu.Devices.MouseDelta = new Vector2(50, 0);
        Expect(KeyboardMouse);

        var second = menu.Devices.Gamepads[1];
        second.Connected = true;
        second.Layout = PadLayout.DualShock;
        menu.Frames();
        // The second pad keeps PlayStation in the list after the first is gone, as DualSense and
        // DualShock both count as that type.
        menu.Pad.Connected = false;
        menu.Frames();
        Assert.Equal([KeyboardMouse, PlayStation], detector.ConnectedDevices);
        second.Connected = false;
        menu.Frames();
        Assert.Equal([KeyboardMouse], detector.ConnectedDevices);

        void Expect(InputDeviceType type)
        {
            menu.Frames();
            Assert.Equal((type, type != KeyboardMouse), (detector.CurrentDeviceType.Value, menu.Devices.CapturesMouse));
        }
    }

    [Fact]
    public void A_held_key_repeats_after_the_delay_and_one_interval_until_it_is_let_go()
    {
        using var menu = new Menu();
        var input = menu.Services.Get<ICommonInputProvider>();
        var start = menu.Frame + 1;
        var steps = new List<(long, InputDeviceType)>();
        using var listening = input
            .ObserveInputActionWithRepeat("Back", 0.5f, 0.25f)
            .Subscribe(device => steps.Add((menu.Frame - start, device)));
        menu.Devices.Set(Key.Escape, true);
        menu.Frames();
        Assert.True(input.IsAnyPressed(exceptMouseDelta: true));
        menu.Frames(8);
        // Escape is still held here, so the answer is about a fresh press and not about a key that
        // stays down.
        Assert.False(input.IsAnyPressed(exceptMouseDelta: false));
        menu.Devices.Set(Key.Escape, false);
        menu.Frames(11);
        menu.Tap(PadButton.East);
        menu.Frames(10);
        // The first repeat needs the delay and one interval, 0.75 seconds or 6 frames, the next
        // only 0.25 or 2 frames. By the tap on the pad 1 + 8 + 11 frames have run, numbered 0 to
        // 19, so it lands on 20.
        Assert.Equal([(0, KeyboardMouse), (6, KeyboardMouse), (8, KeyboardMouse), (20, Xbox)], steps);
    }

    [Fact]
    public void A_held_stick_steps_along_one_direction_and_pauses_when_it_turns()
    {
        using var menu = new Menu();
        var start = menu.Frame + 1;
        var steps = new List<(long, int, int)>();
        using var listening = menu
            .Services.Get<ICommonInputProvider>()
            .ObserveAxisActionWithRepeat("LeftStickAxis", 0.5f, 0.25f, 0.375f)
            .Subscribe(result => steps.Add((menu.Frame - start, Math.Sign(result.Axis.X), Math.Sign(result.Axis.Y))));
        menu.Pad.Connected = true;
        // The weaker axis is dropped, so this is a plain step to the right, (1, 0), and not a
        // diagonal one.
        menu.Pad.LeftStick = new Vector2(0.9f, 0.2f);
        menu.Frames(6);
        // The turn falls on frame 6. The new direction is first reported on frame 10, 4 frames or
        // 0.5 seconds later, and again after 2 more.
        menu.Pad.LeftStick = new Vector2(0.1f, 0.9f);
        menu.Frames(7);
        Assert.Equal([(0, 1, 0), (3, 1, 0), (5, 1, 0), (10, 0, 1), (12, 0, 1)], steps);
    }

    /// <summary>
    /// The name is null for Options, which has none on the keyboard, and for the key "empty".
    /// </summary>
    [Theory]
    [InlineData("Back", KeyboardMouse, "Escape")]
    [InlineData("ModuleUp", Xbox, "D-PadUp")]
    [InlineData("LeftSection", PlayStation, "LeftShoulder")]
    [InlineData("Options", KeyboardMouse, null)]
    [InlineData("empty", Xbox, null)]
    public void Buttons_are_named_for_each_device(string key, InputDeviceType device, string? name)
    {
        using var menu = new Menu();
        Assert.Equal(name, menu.Services.Get<ICommonInputProvider>().GetButtonName(key, device));
    }

    /// <summary>
    /// An index in letters stands for a key by its place on a US keyboard, and the character there
    /// is what the player's own keyboard prints on it. In the third row, a French layout, the key
    /// at Z's place shows W and the one at W's place shows Z. Escape lies outside A to Z, gets no
    /// letter and keeps its fixed name.
    /// </summary>
    [Theory]
    [InlineData("ABCDEFGHIJKLMNOPQRSTUVWXYZ", "Z", "W", "Esc")]
    [InlineData("ABCDEFGHIJKLMNOPQRSTUVWXZY", "Y", "W", "Esc")]
    [InlineData("QBCDEFGHIJKL,NOPARSTUVZXYW", "W", "Z", "Esc")]
    public void Prompts_show_what_the_players_keyboard_has_at_a_keys_place(string letters, params string[] shown)
    {
        using var menu = new Menu();
        menu.Devices.LetterOf = key => key is >= Key.A and <= Key.Z ? $"{letters[key - Key.A]}" : null;
        var prompts = menu.Services.Get<IPromptButtonPresentationModelFactory>();
        Assert.Equal(
            shown.Select(text => $"cap:{text}"),
            new[] { UiKeyCommand.OptionalButton5, UiKeyCommand.NavUp, UiKeyCommand.Back }.Select(command =>
                prompts.Create(command, KeyboardMouse, null, black: false).PromptIcon.Value
            )
        );
    }

    [Fact]
    public void A_key_belongs_to_the_newest_holder_that_is_shown_and_not_blocked()
    {
        using var menu = new Menu();
        var keys = menu.Services.Get<IVirtualPromptButtonFactory>();
        var blocks = menu.Services.Get<IUIBlockerDataQueue>();
        var heard = "";
        var screen = menu.Add("Screen");
        var dialog = menu.Add("Dialog");
        using var below = keys.Create(UiKeyCommand.Back, false, screen).OnClick().Subscribe(_ => heard += "s");
        menu.Tap(Key.Escape);

        var block = new UIBlockerBuilder().BlockAll().AddToUnblocked(dialog).Build("Dialog");
        blocks.Enqueue(block, UIBlockQueuePriority.Dialog);
        // Declared ahead of its value because the handler disposes the very subscription it
        // belongs to.
        IDisposable above = null!;
        above = keys.Create(UiKeyCommand.Back, false, dialog)
            .OnClick()
            .Subscribe(_ =>
            {
                // The handler gives up the key and lifts the block in the middle of the click. The
                // same press must not go on to the screen below, hence "sd" and not "sds" after
                // it.
                heard += "d";
                above.Dispose();
                blocks.Dequeue(block);
            });
        menu.Tap(Key.Escape);
        Assert.Equal("sd", heard);
        menu.Tap(Key.Escape);
        // A hidden holder hears nothing although its subscription is still alive, and its button
        // leaves the provided list.
        screen.Active = false;
        menu.Tap(Key.Escape);
        Assert.Equal("sds", heard);
        Assert.Empty(menu.Services.Get<IPromptButtonsProvider>().PromptButtons);
    }

    [Fact]
    public void Keys_that_only_pads_have_work_on_a_desktop_once_a_pad_is_in_the_hand()
    {
        using var menu = new Menu();
        var button = menu
            .Services.Get<IVirtualPromptButtonFactory>()
            .Create(UiKeyCommand.RightStickAxis, true, menu.Add("List"));
        var ways = new List<GridNavDirection>();
        using var listening = button.OnClickDirection().Subscribe(ways.Add);
        menu.Tap(PadButton.South);
        menu.Pad.RightStick = new Vector2(-0.9f, 0.3f);
        menu.Frames();
        // The stick stays held for 20 more frames, yet with pads filtered out no second direction
        // may arrive.
        button.SetFilter(skipKeyboard: false, skipGamepad: true);
        menu.Frames(20);
        Assert.Equal([GridNavDirection.Left], ways);
    }

    [Fact]
    public void The_panel_lists_what_the_keys_of_this_device_do_by_side_and_priority()
    {
        using var menu = new Menu();
        // Keys in the list go to the left side, others to the right. Reset has no number and
        // stands before Back with its 1, although Back is registered first.
        var places = new BottomPanelConfig([UiKeyCommand.Back, UiKeyCommand.Reset], new() { [UiKeyCommand.Back] = 1 });
        using var panel = menu.Services.Make<BottomPanelWidgetPresentationModel>(places);
        panel.Initialize();
        var holder = menu.Add("Screen");
        using var back = Hint(UiKeyCommand.Back, ShowBottomPanelHintType.Always);
        using var reset = Hint(UiKeyCommand.Reset, ShowBottomPanelHintType.OnlyKeyboard);
        using var confirm = Hint(UiKeyCommand.Confirm, ShowBottomPanelHintType.Always);
        using var select = Hint(UiKeyCommand.Continue, ShowBottomPanelHintType.OnlyGamepad);
        menu.Frames(4);

        var shown = panel.ObserveButtons.Value!;
        Assert.Equal(["Reset", "Back"], Names(shown.Left));
        Assert.Equal(["Confirm"], Names(shown.Right));

        IDisposable Hint(UiKeyCommand key, ShowBottomPanelHintType devices) =>
            menu
                .Services.Get<IVirtualPromptButtonFactory>()
                .Create(key, false, holder, new BottomPanelHintInfo($"{key}", devices))
                .OnClick()
                .Subscribe();

        static IEnumerable<string?> Names(IEnumerable<IPoolablePresentationModel> hints) =>
            hints.Cast<IPromptButtonPresentationModel>().Select(hint => hint.Label.Value?.LabelValue);
    }
}
