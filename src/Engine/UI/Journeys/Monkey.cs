using System.Numerics;

namespace Engine.UI.Journeys;

/// <summary>Makes up what a restless player does next, as lines of a journey. The same seed before the same screens does the same.</summary>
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

    /// <summary>Good names, a team's code, and what a field may choke on.</summary>
    static readonly string[] Words = ["Wobble", "Bo", "Zippy7", "12345", "<b>{0}</b>", "ÄßЖあ", "'--", new('W', 70)];

    readonly ScreenReader screen = new(ui);
    readonly Dictionary<string, int> presses = [];

    /// <summary>Then it only clicks, and waits to see what comes. Otherwise some key would close each dialog before it is explored.</summary>
    bool isCurious;

    /// <summary>The number of different controls that it has aimed at.</summary>
    public int ControlsTried => presses.Count;

    /// <summary>The lines of one deed, with the pause after it.</summary>
    public List<string> Next()
    {
        if (random.Next(MeanStepsOfAMood) == 0)
            isCurious = !isCurious;
        var isInField = ui.Focus.Selected?.Get<InputField>() != null;
        if (isCurious && !isInField)
            return [.. Click(), "pause 0.35"];

        var deed = random.Next(100) switch
        {
            < 20 when isInField => [$"type {Any(Words)}"],
            < 40 when isInField => ["hold backspace 2", $"type {Any(Words)}", Tap("enter")],
            < 54 => Click(),
            < 58 => [.. Click(), Tap("leftButton")],
            < 61 => [.. Click(), Tap(Any(Keys))],
            < 64 => Touch(),
            < 67 => Drag(),
            < 70 => [.. PointAt(AnyPlace()), $"scroll {random.Next(-6, 7)}"],
            < 72 => [.. PointAt(AnyPlace()), Tap("leftButton")],
            < 84 => [Tap(Any(Keys))],
            < 96 => [Tap(random.Next(3) == 0 ? "buttonSouth" : Any(PadButtons))],
            _ => PushStick(),
        };

        // Mostly too quick for the animations, since that is where the faults are.
        var pause = random.Next(10) switch
        {
            < 4 => 0,
            < 9 => random.NextDouble() * 0.3,
            _ => random.NextDouble() * 1.2,
        };
        return [.. deed, FormattableString.Invariant($"pause {pause:0.00}")];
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
        [.. PointAt(AnyPlace()), "down leftButton", .. PointAt(AnyPlace()), .. PointAt(AnyPlace()), "up leftButton"];

    List<string> PushStick()
    {
        var stick = random.Next(3) == 0 ? "right" : "left";
        return [$"stick {stick} {random.Next(-1, 2)} {random.Next(-1, 2)}", "pause 0.2", $"stick {stick} 0 0"];
    }

    /// <summary>The less often a control was pressed, the likelier it is: so the monkey gets into the far corners.</summary>
    ScreenItem? ChooseControl()
    {
        var controls = screen.Controls().ToList();
        var alike = controls.CountBy(NameOf).ToDictionary();
        var chosen = controls.OrderBy(Lot).FirstOrDefault(screen.CanPress);
        if (chosen.Object == null)
            return null;
        presses[NameOf(chosen)] = presses.GetValueOrDefault(NameOf(chosen)) + 1;
        return chosen;

        // The lowest wins. The cells of a long list share their chances.
        double Lot(ScreenItem control)
        {
            var name = NameOf(control);
            return -Math.Log(random.NextDouble())
                * Math.Pow(1 + presses.GetValueOrDefault(name), 2)
                * Math.Sqrt(alike[name]);
        }
    }

    /// <summary>The shake takes the mouse back from a pad.</summary>
    List<string> PointAt(Vector2 place) => ["look 40 0", $"mouse {Pixels(place)}"];

    Vector2 AnyPlace() => ui.Picture.Screen * new Vector2(random.NextSingle(), random.NextSingle());

    /// <summary>As a journey writes a place: from the top left of a window of 1280x720.</summary>
    string Pixels(Vector2 place)
    {
        var screen = ui.Picture.Screen;
        var written = new Vector2(place.X, screen.Y - place.Y) / Journey.ZoomOf(screen);
        return FormattableString.Invariant($"{written.X:0.##} {written.Y:0.##}");
    }

    string Any(string[] choices) => choices[random.Next(choices.Length)];

    static string Tap(string button) => $"tap {button} {QuickPress}";

    static string NameOf(ScreenItem control) =>
        $"{control.Object.Parent?.Parent?.Name}/{control.Object.Parent?.Name}/{control.Object.Name}";
}
