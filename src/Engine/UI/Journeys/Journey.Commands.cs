using System.Numerics;
using Engine.Input;

namespace Engine.UI.Journeys;

public sealed partial class Journey
{
    /// <summary>Pixels that an item may move in a frame and still count as standing still, since buttons
    /// pulse.</summary>
    const float StillWithin = 1.5f;

    const int DragFrames = 12;
    const float MouseShake = 40;

    ScreenReader? Screen => UserInterface.TryOf(picture) is { } ui ? new ScreenReader(ui) : null;

    void AddScreenCommands()
    {
        foreach (var verb in (string[])["down", "up", "tap", "hold", "look", "mouse", "stick", "touch", "lift"])
            Add(verb, UseDevice);
        Add("hammer", Hammer);
        Add("type", Type);
        Add("scroll", Scroll);
        Add("click", Click);
        Add("drag", Drag);
        Add("point", line => PointAt(line, mustAnswer: false));
        Add("wait", line => Find(line).Any());
        Add("gone", line => !Find(line).Any());
        Add("lies", line => Find(line).Any(item => LiesAt(item, line)));
        Add("pause", line => Pause(line.Number(0)));
        Add("list", _ => Console.WriteLine(Describe()));
    }

    string Describe() => Screen?.Describe() ?? "There is no user interface.";

    /// <summary>Finds the items that an argument names: a text in quotes or an object's name, narrowed by "in NAME" and
    /// "nth N".</summary>
    IEnumerable<ScreenItem> Find(JourneyLine line, int argument = 0)
    {
        if (Screen is not { } screen)
            return [];
        var found = line.IsQuoted(argument) ? screen.WithText(line[argument]) : screen.Named(line[argument]);
        if (line.After("in") is >= 0 and var container)
            found = found.Where(item => ScreenReader.IsIn(item, line[container]));
        if (line.After("nth") is >= 0 and var nth)
            found = InReadingOrder(found).Skip((int)line.Number(nth) - 1).Take(1);
        return found;
    }

    /// <summary>Pixels of this screen for one pixel of a journey. Journeys are written for a window of 1280x720, and so
    /// they hold in any other.</summary>
    public static float ZoomOf(Vector2 screen) => Math.Min(screen.X / 1280, screen.Y / 720);

    float Zoom => ZoomOf(picture.Screen);

    /// <summary>Converts a position from the top left. Negative numbers count from the right and the bottom.</summary>
    Vector2 InWindow(Vector2 position) =>
        new(
            position.X * Zoom + (position.X < 0 ? picture.Screen.X : 0),
            position.Y * Zoom + (position.Y < 0 ? picture.Screen.Y : 0)
        );

    /// <summary>Whether the item's middle is at the line's X and Y. If the line has a width, the item's must match
    /// too.</summary>
    bool LiesAt(ScreenItem item, JourneyLine line)
    {
        const float tolerance = 4;
        var wanted = InWindow(new Vector2((float)line.Number(1), (float)line.Number(2)));
        wanted.Y = picture.Screen.Y - wanted.Y;
        var rect = item.Object.Get<RectTransform>()!;
        var width = Vector3.Distance(rect.ToWorld(Vector2.Zero), rect.ToWorld(new Vector2(rect.Size.X, 0)));
        var wide = line.After("wide");
        var hasWidth = wide < 0 || Math.Abs(width - line.Number(wide) * Zoom) < tolerance;
        return hasWidth && Vector2.Distance(item.Position, wanted) < tolerance;
    }

    /// <summary>Sorts items by their position on the screen, since the recycled cells of a list are in no
    /// order.</summary>
    static IEnumerable<ScreenItem> InReadingOrder(IEnumerable<ScreenItem> items) =>
        items.OrderByDescending(item => MathF.Round(item.Position.Y / 24)).ThenBy(item => item.Position.X);

    /// <summary>Moves the mouse onto an item, and follows it until it stands still.</summary>
    IEnumerable<JourneyStep> PointAt(JourneyLine line, bool mustAnswer)
    {
        var aside = line.After("aside") is >= 0 and var index
            ? new Vector2((float)line.Number(index), (float)line.Number(index + 1)) * Zoom
            : Vector2.Zero;
        for (var still = 0; still < 3; )
        {
            // A captured mouse points at nothing. Moving it first shows the pointer, as when a player puts the pad
            // down.
            if (devices.CapturesMouse && Find(line).Any())
                devices.MouseDelta += new Vector2(MouseShake, 0);
            var found = InReadingOrder(Find(line)).FirstOrDefault(item => !mustAnswer || Screen!.CanPress(item));
            if (found.Object == null)
                still = 0;
            else
            {
                var moved = MoveMouse(new Vector2(found.Position.X, picture.Screen.Y - found.Position.Y) + aside);
                still = moved < StillWithin ? still + 1 : 0;
            }
            yield return JourneyStep.Waiting;
        }
    }

    float MoveMouse(Vector2 to)
    {
        var offset = to - devices.MousePosition;
        devices.MousePosition = to;
        devices.MouseDelta += new Vector2(offset.X, -offset.Y);
        return offset.Length();
    }

    IEnumerable<JourneyStep> Click(JourneyLine line) =>
        PointAt(line, mustAnswer: true).Concat(SetButton(true)).Concat(SetButton(false));

    IEnumerable<JourneyStep> Drag(JourneyLine line)
    {
        var offset = new Vector2((float)line.Number(1), (float)line.Number(2)) * Zoom;
        return PointAt(line, mustAnswer: false).Concat(SetButton(true)).Concat(Move()).Concat(SetButton(false));

        IEnumerable<JourneyStep> Move()
        {
            for (var i = 0; i < DragFrames; i++)
            {
                MoveMouse(devices.MousePosition + offset / DragFrames);
                yield return JourneyStep.Busy;
            }
        }
    }

    IEnumerable<JourneyStep> SetButton(bool down)
    {
        devices.Set(MouseButton.Left, down);
        yield return JourneyStep.Busy;
    }

    void Type(JourneyLine line) => devices.Typed += string.Join(' ', line.Arguments);

    /// <summary>Turns the wheel once, or with "until" again and again until that item is seen.</summary>
    IEnumerable<JourneyStep> Scroll(JourneyLine line)
    {
        var goal = line.After("until");
        while (goal < 0 || !Find(line, goal).Any())
        {
            devices.Scroll += new Vector2(0, (float)line.Number(0));
            foreach (var _ in Pause(0.15))
                yield return JourneyStep.Waiting;
            if (goal < 0)
                break;
        }
    }

    IEnumerable<JourneyStep> UseDevice(JourneyLine line)
    {
        var script = line.AsInput(InWindow);
        var start = time;
        while (true)
        {
            script.Advance(devices, time - start);
            if (time - start >= script.End)
                yield break;
            yield return JourneyStep.Busy;
        }
    }

    /// <summary>Presses a button ten times a second, as an impatient player does.</summary>
    IEnumerable<JourneyStep> Hammer(JourneyLine line)
    {
        for (var end = time + line.Number(1); time < end; )
            foreach (var step in Play($"tap {line[0]} 0.04").Concat(Pause(0.04)))
                yield return step;
    }

    IEnumerable<JourneyStep> Pause(double seconds)
    {
        for (var end = time + seconds; time < end; )
            yield return JourneyStep.Busy;
    }
}
