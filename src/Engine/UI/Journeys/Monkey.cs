using System.Numerics;

namespace Engine.UI.Journeys;

/// <summary>Tests the game by acting like a restless player: invents the next action, as lines of a journey. With the
/// same seed and the same screens it does the same.</summary>
public sealed class Monkey(UserInterface ui, Random random)
{
    const int MeanStepsOfAMood = 40;
    const string QuickPress = "0.03";

    static readonly string[] Keys =
    [
        .. "escape escape escape enter enter space tab backspace".Split(' '),
        .. "upArrow downArrow leftArrow rightArrow w a s d q e r f x z c 1 2 3 leftShift rightButton".Split(' '),
    ];

    static readonly string[] PadButtons = [.. Input.Buttons.Names.Where(name => Input.Buttons.Pad(name) != null)];

    /// <summary>Texts to type: good names, a team's code, and some that a field may not cope with.</summary>
    static readonly string[] Words = ["Wobble", "Bo", "Zippy7", "12345", "<b>{0}</b>", "ÄßЖあ", "'--", new('W', 70)];

    readonly ScreenReader screen = new(ui);
    readonly Dictionary<string, int> presses = [];

    /// <summary>While curious, the monkey only clicks, and waits to see what comes. Otherwise some key would close each
    /// dialog before it is explored.</summary>
    bool isCurious;

    /// <summary>The number of different controls that the monkey has aimed at.</summary>
    public int ControlsTried => presses.Count;

    /// <summary>Returns the lines of the next action, with the pause after it.</summary>
    public List<string> Next()
    {
        if (random.Next(MeanStepsOfAMood) == 0)
            isCurious = !isCurious;
        var isInField = ui.Focus.Selected?.Get<InputField>() != null;
        if (isCurious && !isInField)
            return [.. Click(), "pause 0.35"];

        var action = random.Next(100) switch
        {
            < 20 when isInField => [$"type {PickFrom(Words)}"],
            < 40 when isInField => ["hold backspace 2", $"type {PickFrom(Words)}", Tap("enter")],
            < 54 => Click(),
            < 58 => [.. Click(), Tap("leftButton")],
            < 61 => [.. Click(), Tap(PickFrom(Keys))],
            < 64 => Touch(),
            < 67 => Drag(),
            < 70 => [.. PointAt(RandomPosition()), $"scroll {random.Next(-6, 7)}"],
            < 72 => [.. PointAt(RandomPosition()), Tap("leftButton")],
            < 84 => [Tap(PickFrom(Keys))],
            < 96 => [Tap(random.Next(3) == 0 ? "buttonSouth" : PickFrom(PadButtons))],
            _ => PushStick(),
        };

        // Most pauses are too short for the animations to finish, since that is where the faults are.
        var pause = random.Next(10) switch
        {
            < 4 => 0,
            < 9 => random.NextDouble() * 0.3,
            _ => random.NextDouble() * 1.2,
        };
        return [.. action, FormattableString.Invariant($"pause {pause:0.00}")];
    }

    List<string> Click()
    {
        if (ChooseControl() is not { } control)
            return ["pause 0.2"];
        return [.. PointAt(control.Position), $"{Tap("leftButton")} # {NameOf(control)}"];
    }

    List<string> Touch()
    {
        if (ChooseControl() is not { } control)
            return [];
        return [$"touch 0 {Pixels(control.Position)} # {NameOf(control)}", "lift 0"];
    }

    List<string> Drag() =>
        [
            .. PointAt(RandomPosition()),
            "down leftButton",
            .. PointAt(RandomPosition()),
            .. PointAt(RandomPosition()),
            "up leftButton",
        ];

    List<string> PushStick()
    {
        var stick = random.Next(3) == 0 ? "right" : "left";
        return [$"stick {stick} {random.Next(-1, 2)} {random.Next(-1, 2)}", "pause 0.2", $"stick {stick} 0 0"];
    }

    /// <summary>Picks a control. The less often one was pressed, the likelier it is picked, so the monkey gets
    /// everywhere.</summary>
    ScreenItem? ChooseControl()
    {
        var controls = screen.Controls().ToList();
        var alike = controls.CountBy(NameOf).ToDictionary();
        var chosen = controls.OrderBy(RandomOrder).FirstOrDefault(screen.CanPress);
        if (chosen.Object == null)
            return null;
        presses[NameOf(chosen)] = presses.GetValueOrDefault(NameOf(chosen)) + 1;
        return chosen;

        // The control with the lowest number is picked. The cells of a long list share their chances.
        double RandomOrder(ScreenItem control)
        {
            var name = NameOf(control);
            return -Math.Log(random.NextDouble())
                * Math.Pow(1 + presses.GetValueOrDefault(name), 2)
                * Math.Sqrt(alike[name]);
        }
    }

    /// <summary>Points the mouse at a position. The first line moves the mouse, which takes control back from a
    /// pad.</summary>
    List<string> PointAt(Vector2 position) => ["look 40 0", $"mouse {Pixels(position)}"];

    Vector2 RandomPosition() => ui.Picture.Screen * new Vector2(random.NextSingle(), random.NextSingle());

    /// <summary>Writes a position as journeys do: in pixels from the top left of a window of 1280x720.</summary>
    string Pixels(Vector2 position)
    {
        var screen = ui.Picture.Screen;
        var written = new Vector2(position.X, screen.Y - position.Y) / Journey.ZoomOf(screen);
        return FormattableString.Invariant($"{written.X:0.##} {written.Y:0.##}");
    }

    string PickFrom(string[] choices) => choices[random.Next(choices.Length)];

    static string Tap(string button) => $"tap {button} {QuickPress}";

    static string NameOf(ScreenItem control) =>
        $"{control.Object.Parent?.Parent?.Name}/{control.Object.Parent?.Name}/{control.Object.Name}";
}
