/*
 * Tests the developer console inside a running session: its keys and views, the speed tool, the
 * command finder, the memory plate and the saved command variables. Keys go through Tap, which
 * changes the device state and runs frames, while buttons are clicked directly. Tests of single
 * tools first call ToggleConsoleComponents and then work on the objects found below the console.
 * Opening the console also takes the controls from the game, so several checks look at both sides.
 */
using Engine.Input;
using Engine.UI;
using Kestro.DevConsole;
using Pexa.Meta.Platform.MetaInputService;
using Quorl;

namespace Pexa.Meta.Tests;

public sealed class ConsoleTests
{
    [Fact]
    public void Keys_open_its_views_and_the_game_has_no_controls_meanwhile()
    {
        using var session = new Session();
        session.OpenMenus();
        var console = session.Console();
        var controls = session.Get<ICommonInputProvider>().Controls;

        Tap(session, Key.Backquote);
        Assert.Equal(ConsoleView.Commands, console.View);
        Assert.DoesNotContain(controls, action => action.Enabled);
        Tap(session, Key.Backquote);
        // The second tap closes the view but leaves the console's panel active; only Escape
        // further down ends that too.
        Assert.Equal((false, true), (console.IsOpened, console.IsConsolePanelActive));
        // Shift stays down across the tap, since Tap releases only its own key, and this leads to
        // Settings instead of Commands.
        session.Devices.Set(Key.LeftShift, true);
        Tap(session, Key.Backquote);
        Assert.Equal(ConsoleView.Settings, console.View);
        session.Devices.Set(Key.LeftShift, false);

        // The focus never reaches the lobby below.
        for (var step = 0; step < 30; step++)
        {
            Tap(session, step % 2 == 0 ? Key.Tab : Key.DownArrow);
            Assert.NotNull(session.UI.Focus.Selected!.FindAbove<KestroConsole>());
        }

        // What the game switches on meanwhile waits, and what it had off stays off.
        controls.Combat.Enable();
        Assert.False(controls.Combat.Tap.Enabled);
        Tap(session, Key.Escape);
        Assert.False(console.IsConsolePanelActive);
        Assert.Equal(
            (true, true, false),
            (controls.UI.Back.Enabled, controls.Combat.Tap.Enabled, controls.Movement.Jump.Enabled)
        );
    }

    [Fact]
    public void A_player_has_no_console()
    {
        // The session is built without connecting so that IsTester is already false when Start
        // runs.
        using var session = new Session(connect: false) { IsTester = false };
        session.Start();
        session.OpenMenus();

        Tap(session, Key.Backquote);

        Assert.False(session.Get<ConsoleManager>().ConsoleActive);
        // The key press must not take the controls from a player who has no console.
        Assert.True(session.Get<ICommonInputProvider>().Controls.UI.Back.Enabled);
    }

    [Fact]
    public void The_game_slows_by_steps_until_the_scene_ends()
    {
        using var session = new Session();
        session.OpenMenus();
        var tool = session.Console().Object.Find<TimeScaleSlider>()!;
        session.Console().ToggleConsoleComponents();
        tool.Object.Active = true;

        // The steps are 0.2 apart and a click goes to the next one in its direction: 0.5 falls to
        // 0.4, 0.55 rises to 0.6, 0.6 falls a whole step to 0.4, and 1 is the top.
        foreach (
            var (from, isUp, to) in new[]
            {
                (0.5f, false, 0.4f),
                (0.55f, true, 0.6f),
                (0.6f, false, 0.4f),
                (1, true, 1),
            }
        )
        {
            tool.Speed.Value = from;
            (isUp ? tool.Increase : tool.Decrease).Click();
            Assert.Equal(to, session.Host.TimeScale, 3);
        }

        tool.Speed.Value = 0.5f;
        // Clear must undo the slow speed as well as remove the commands, or the game would stay
        // slow with no tool at hand.
        session.Get<ConsoleManager>().Clear();
        Assert.Equal(1, session.Host.TimeScale);
        Assert.Empty(session.Console().Commands);
    }

    [Fact]
    public void Proposals_begin_with_the_text_and_only_an_exact_option_is_valid()
    {
        using var session = new Session();
        session.Console().ToggleConsoleComponents();
        var finder = session.Console().Finder;
        finder.Initialize(["Reset", "AddGems", "AddCoins"]);
        var accepted = new List<string>();
        finder.OnValueChanged += accepted.Add;

        // The match ignores case and the result is sorted, so "add" gives AddCoins before AddGems,
        // against the order of the list.
        Assert.Equal(["AddCoins", "AddGems"], ProposalsFor("add").Select(item => item.Title.Text));
        // An exact option needs no proposal, and a blank text gets none. "reset" differs in case,
        // so it is not yet valid and "Reset" is still proposed.
        Assert.Empty(ProposalsFor("Reset"));
        Assert.Empty(ProposalsFor(" "));

        var proposal = Assert.Single(ProposalsFor("reset"));
        proposal.Button.Click();
        // A second click on the same proposal must not report the choice again.
        proposal.Button.Click();
        session.Frames(40);
        Assert.Equal(["Reset"], accepted);
        Assert.Equal(finder.ValidColor, finder.Field.Object.Get<Box>()!.Color);

        List<AutoCompleteOptionItem> ProposalsFor(string text)
        {
            finder.Field.Text = text;
            var items = new List<AutoCompleteOptionItem>();
            // Inactive items are left out, so only the proposals on show are counted.
            finder.Proposals.Object.FindAll(items, inactiveToo: false);
            return items;
        }
    }

    [Fact]
    public void The_memory_plate_flashes_when_memory_is_short_and_calms_down()
    {
        using var session = new Session();
        session.Console().ToggleConsoleComponents();
        var memory = session.Console().Object.Find<ConsoleMemoryView>()!;
        // The usual colours are read from the settings, so the test does not depend on which of
        // them current memory use selects.
        var calmColors = memory.ColorSettings.Select(step => step.AssociatedColor).ToList();
        session.Frames(2);

        memory.OnLowMemory();
        // Eight frames in, the warning colour shows; 240 frames later the plate must be back to a
        // usual one by itself.
        session.Frames(8);
        Assert.DoesNotContain(memory.Background.Color, calmColors);

        session.Frames(240);
        Assert.Contains(memory.Background.Color, calmColors);
    }

    [Fact]
    public void Variables_are_kept_by_class_and_field_and_a_wrong_one_stops_the_run()
    {
        using var session = new Session();
        var prefs = session.Get<PlayerPrefsBase>();
        session.Console().SetCommands([new AddDays()]);

        // The number is beyond the int limit of 2,147,483,647, so the run is refused with a
        // message. The next call shows that negative counts are accepted.
        Assert.Equal("Count takes a whole number.", session.TryCheat("Test/Days", ("Count", "99999999999")));
        session.Cheat("Test/Days", ("Type", "Friday"), ("Count", -3));
        // The key joins class name and field name with an underscore, so renaming either would
        // lose the saved value.
        Assert.Equal("-3", prefs.GetString("AddDays_selectedCount"));

        // A new instance holds no values of its own, so a run without arguments must take Friday
        // and -3 from the saved ones.
        var later = new AddDays();
        session.Console().SetCommands([later]);
        session.Cheat("Test/Days");
        Assert.Equal([(DayOfWeek.Friday, -3)], later.Added);
    }

    /// <summary>
    /// The released frames at the end let a following tap of the same key count as a new press.
    /// </summary>
    static void Tap(Session session, Key key)
    {
        session.Devices.Set(key, true);
        session.Frames();
        session.Devices.Set(key, false);
        session.Frames(2);
    }

    /// <summary>
    /// The path is how the tests call the command, while the class name is part of its saved keys.
    /// </summary>
    [ExecutableCommand("Test/Days")]
    sealed class AddDays : AddValueCommand<DayOfWeek>
    {
        public List<(DayOfWeek, int)> Added { get; } = [];

        protected override void AddValue(DayOfWeek value, int count) => Added.Add((value, count));
    }
}
