/*
 * Plays written input into InputDevices as time passes. Parse turns each line into one or two
 * steps, checks names and numbers at once so that errors carry a line number, and sorts the steps
 * by time. Advance is then called with a growing time: it shares out mouse movement over the
 * frames and hands each step that is due to Apply once. Movement, scrolling and text are added to
 * what the devices hold, so InputDevices.NextFrame has to clear them between frames. Buttons, at
 * the end, maps names to mouse and pad buttons for scripts and control paths alike.
 */
using System.Globalization;
using System.Numerics;
using Engine.Content;

namespace Engine.Input;

/// <summary>Input by time, for tests and screenshots. A line has a time in seconds, and says what happens then:
/// <code>
/// 0.5 hold w 2          # for two seconds
/// 1   tap space         # for a tenth of a second
/// 1   down leftShift    # until "up leftShift"
/// 2   look 300 -40 0.5  # moves the mouse by that much within half a second
/// 2   mouse 640 360     # puts the pointer there
/// 4   stick left 0 1    # a pad's stick, which stays there until it is moved again
/// 4   stick left 0 1    # a pad's stick, until the next word about it
/// 5   type hello
/// 6   touch 0 200 500  # puts a finger down there, or moves it; "lift 0" takes it away
/// </code></summary>
public sealed class InputScript
{
    /// <summary>
    /// "tap" and "hold" have no verb of their own, as Add turns them into Down and Up.
    /// </summary>
    enum Verb
    {
        Down,
        Up,
        Look,
        Mouse,
        Stick,
        Type,
        Scroll,
        Touch,
        Lift,
    }

    /// <summary>
    /// Name holds a key or button, the side of a stick, or the text to type. Length is used by Look
    /// alone.
    /// </summary>
    readonly record struct Step(double Time, Verb Verb, string Name, Vector2 Value, double Length, int Finger = 0);

    readonly List<Step> steps = [];
    /// <summary>
    /// Index of the first step that isn't applied yet; it only grows, which needs the steps sorted
    /// by time.
    /// </summary>
    int next;
    double lastTime;

    /// <summary>The time at which the last action ends.</summary>
    public double End { get; private set; }

    /// <summary>Converts written positions to positions in the window. By default they are the same.</summary>
    public Func<Vector2, Vector2> ToWindow { get; set; } = position => position;

    public static InputScript Parse(string text, string file)
    {
        var script = new InputScript();
        var lines = text.Split('\n');
        for (var i = 0; i < lines.Length; i++)
        {
            // Splitting at any white space also removes the '\r' of Windows line ends. Since '#'
            // begins a comment everywhere, "type" can't write one.
            var words = lines[i].Split('#')[0].Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
            if (words.Length == 0)
                continue;
            // Add reads words by index without counting them first; a missing word shows up as an
            // IndexOutOfRangeException and is reported here with the file and line.
            try
            {
                script.Add(words);
            }
            catch (Exception error) when (error is FormatException or IndexOutOfRangeException)
            {
                throw new ContentException(
                    $"{file}({i + 1}): {(error is FormatException ? error.Message : $"'{string.Join(' ', words)}' lacks something.")}",
                    error
                );
            }
        }
        // Add puts the Up of a "hold" right after its Down. With "0 hold w 2" and "1 tap space",
        // the release at 2 would block the tap at 1, because Advance stops at the first step that
        // isn't due.
        script.steps.Sort((a, b) => a.Time.CompareTo(b.Time));
        return script;
    }

    void Add(string[] words)
    {
        var time = Number(words[0]);
        End = Math.Max(End, time);
        switch (words[1])
        {
            case "down" or "up":
                steps.Add(new Step(time, words[1] == "down" ? Verb.Down : Verb.Up, CheckName(words[2]), default, 0));
                break;
            case "tap" or "hold":
                // "0.5 hold w 2" becomes Down at 0.5 and Up at 2.5, and moves End to 2.5.
                var length =
                    words.Length > 3 ? Number(words[3])
                    : words[1] == "tap" ? 0.1
                    : throw new FormatException("'hold' needs a time: hold w 2");
                steps.Add(new Step(time, Verb.Down, CheckName(words[2]), default, 0));
                steps.Add(new Step(time + length, Verb.Up, words[2], default, 0));
                End = Math.Max(End, time + length);
                break;
            case "look":
                // Without a fourth word the whole movement comes at once.
                var over = words.Length > 4 ? Number(words[4]) : 0;
                steps.Add(new Step(time, Verb.Look, "", Pair(2), over));
                End = Math.Max(End, time + over);
                break;
            case "mouse":
                steps.Add(new Step(time, Verb.Mouse, "", Pair(2), 0));
                break;
            case "scroll":
                steps.Add(new Step(time, Verb.Scroll, "", new Vector2(0, (float)Number(words[2])), 0));
                break;
            case "stick":
                if (words[2] is not ("left" or "right"))
                    throw new FormatException($"There is no stick '{words[2]}', only left and right.");
                steps.Add(new Step(time, Verb.Stick, words[2], Pair(3), 0));
                break;
            case "touch" or "lift":
                // Checked here because Apply uses the number as an index into Fingers.
                if (!int.TryParse(words[2], out var finger) || finger is < 0 or >= InputDevices.MaxFingers)
                    throw new FormatException(
                        $"Fingers count from 0 to {InputDevices.MaxFingers - 1}; there is no '{words[2]}'."
                    );
                steps.Add(
                    words[1] == "lift"
                        ? new Step(time, Verb.Lift, "", default, 0, finger)
                        : new Step(time, Verb.Touch, "", Pair(3), 0, finger)
                );
                break;
            case "type":
                // The words are joined again with single spaces, so wider gaps in the script are
                // lost.
                steps.Add(new Step(time, Verb.Type, string.Join(' ', words.Skip(2)), default, 0));
                break;
            default:
                throw new FormatException(
                    $"'{words[1]}' is not known here.{Nearest.Hint(words[1], ["down", "up", "tap", "hold", "look", "mouse", "scroll", "stick", "type", "touch", "lift"])}"
                );
        }

        Vector2 Pair(int wordIndex) => new((float)Number(words[wordIndex]), (float)Number(words[wordIndex + 1]));
    }

    /// <summary>
    /// Reads "0.5" alike in all system languages, and refuses NaN and infinity, which would upset
    /// the sorting and End.
    /// </summary>
    static double Number(string word) =>
        double.TryParse(word, NumberStyles.Float, CultureInfo.InvariantCulture, out var number)
        && double.IsFinite(number)
            ? number
            : throw new FormatException($"'{word}' is no number.");

    /// <summary>
    /// Accepts just the names that one of the three lookups in Apply will find, so a misspelled
    /// name fails while parsing and not silently during play.
    /// </summary>
    static string CheckName(string name) =>
        Keys.TryParse(name, out _) || Buttons.Mouse(name) != null || Buttons.Pad(name) != null
            ? name
            : throw new FormatException(
                $"There is no key '{name}'.{Nearest.Hint(name, Keys.Names.Concat(Buttons.Names))}"
            );

    /// <summary>Applies to the devices what happened since the last call.</summary>
    public void Advance(InputDevices devices, double time)
    {
        foreach (var step in steps)
        {
            // Goes through all steps and not from next on, because a movement continues after its
            // start has passed. Those that haven't begun or ended before the last call are
            // skipped.
            if (step.Verb != Verb.Look || step.Time > time || step.Time + step.Length < lastTime)
                continue;
            // The share is the part of the step's duration that lies between the last call and
            // this one. For "2 look 300 -40 0.5", going from 2.1 to 2.2 gives 0.1 / 0.5 = 0.2, a
            // movement of (60, -8).
            var share =
                step.Length <= 0
                    ? step.Time > lastTime || lastTime == 0
                        ? 1
                        : 0
                    : (Math.Min(time, step.Time + step.Length) - Math.Max(lastTime, step.Time)) / step.Length;
            devices.MouseDelta += step.Value * (float)share;
        }
        for (; next < steps.Count && steps[next].Time <= time; next++)
            Apply(steps[next], devices);
        lastTime = time;
    }

    void Apply(in Step step, InputDevices devices)
    {
        // Look steps also arrive here but have no case, since Advance has already moved the mouse
        // for them.
        switch (step.Verb)
        {
            case Verb.Down or Verb.Up:
                var down = step.Verb == Verb.Down;
                // Keys are tried first, so a name that is both a key and a pad button means the
                // key.
                if (Keys.TryParse(step.Name, out var key))
                    devices.Set(key, down);
                else if (Buttons.Mouse(step.Name) is { } mouse)
                    devices.Set(mouse, down);
                else if (Buttons.Pad(step.Name) is { } pad)
                {
                    // InputControl skips pads that aren't connected, so the first scripted button
                    // has to connect this one.
                    devices.ScriptedPad.Connected = true;
                    devices.ScriptedPad.Set(pad, down);
                    // Moves the trigger's travel along with its bit, for code that reads only the
                    // travel, such as GamepadState.Farthest.
                    if (pad == PadButton.LeftTrigger)
                        devices.ScriptedPad.LeftTrigger = down ? 1 : 0;
                    if (pad == PadButton.RightTrigger)
                        devices.ScriptedPad.RightTrigger = down ? 1 : 0;
                }
                break;
            case Verb.Mouse:
                // Converted when the step is played and not when it is parsed, so ToWindow can be
                // set after Parse.
                devices.MousePosition = ToWindow(step.Value);
                break;
            case Verb.Touch:
                // Without this, InputDevices.Connected wouldn't list the touchscreen.
                devices.HasTouchscreen = true;
                devices.Fingers[step.Finger].IsDown = true;
                devices.Fingers[step.Finger].Position = ToWindow(step.Value);
                break;
            case Verb.Lift:
                // The position stays, so the place where the finger was lifted can still be read.
                devices.Fingers[step.Finger].IsDown = false;
                break;
            case Verb.Scroll:
                devices.Scroll += step.Value;
                break;
            case Verb.Stick:
                devices.ScriptedPad.Connected = true;
                if (step.Name == "left")
                    devices.ScriptedPad.LeftStick = step.Value;
                else
                    devices.ScriptedPad.RightStick = step.Value;
                break;
            case Verb.Type:
                devices.Typed += step.Name;
                break;
        }
    }
}

/// <summary>Finds mouse and gamepad buttons by their names in control paths.</summary>
public static class Buttons
{
    /// <summary>
    /// Case matters in these names, unlike in those of keys.
    /// </summary>
    static readonly Dictionary<string, PadButton> Pads = new()
    {
        ["buttonSouth"] = PadButton.South,
        ["buttonEast"] = PadButton.East,
        ["buttonWest"] = PadButton.West,
        ["buttonNorth"] = PadButton.North,
        ["dpad/up"] = PadButton.DpadUp,
        ["dpad/down"] = PadButton.DpadDown,
        ["dpad/left"] = PadButton.DpadLeft,
        ["dpad/right"] = PadButton.DpadRight,
        ["leftShoulder"] = PadButton.LeftShoulder,
        ["rightShoulder"] = PadButton.RightShoulder,
        ["leftTrigger"] = PadButton.LeftTrigger,
        ["rightTrigger"] = PadButton.RightTrigger,
        ["select"] = PadButton.Select,
        ["start"] = PadButton.Start,
        ["home"] = PadButton.Home,
        ["guide"] = PadButton.Home, // in a script, "home" is the key
        ["leftStickPress"] = PadButton.LeftStickPress,
        ["rightStickPress"] = PadButton.RightStickPress,
        ["touchpadButton"] = PadButton.Touchpad,
    };

    /// <summary>
    /// Builds names such as "leftButton" from the enum, so a new mouse button gets its name by
    /// itself.
    /// </summary>
    static readonly Dictionary<string, MouseButton> Mice = Enum.GetValues<MouseButton>()
        .ToDictionary(button => $"{button.ToString().ToLowerInvariant()}Button");

    public static IEnumerable<string> Names => Mice.Keys.Concat(Pads.Keys);

    /// <summary>
    /// Returns null for an unknown name, because the default that TryGetValue leaves would be the
    /// left button.
    /// </summary>
    public static MouseButton? Mouse(string name) => Mice.TryGetValue(name, out var button) ? button : null;

    public static PadButton? Pad(string name) => Pads.TryGetValue(name, out var button) ? button : null;
}
