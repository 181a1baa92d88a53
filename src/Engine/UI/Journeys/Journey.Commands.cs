using System.Numerics;
using Engine.Input;

namespace Engine.UI.Journeys;

public sealed partial class Journey
{
    /// <summary>Pixels that a thing may move in a frame and still count as standing: buttons breathe, panels fly.</summary>
    const float StillWithin = 1.5f;

    const int DragFrames = 12;
    const float Shake = 40;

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
        Add("point", one => PointAt(one, mustAnswer: false));
        Add("wait", one => Find(one).Any());
        Add("gone", one => !Find(one).Any());
        Add("lies", one => Find(one).Any(item => LiesAt(item, one)));
        Add("pause", one => Pause(one.Number(0)));
        Add("list", _ => Console.WriteLine(Describe()));
    }

    string Describe() => Screen?.Describe() ?? "There is no user interface.";

    /// <summary>What an argument names: a text in quotes or an object's name, narrowed by "in NAME" and "nth N".</summary>
    IEnumerable<ScreenItem> Find(JourneyLine one, int argument = 0)
    {
        if (Screen is not { } screen)
            return [];
        var found = one.IsQuoted(argument) ? screen.WithText(one[argument]) : screen.Named(one[argument]);
        if (one.After("in") is >= 0 and var place)
            found = found.Where(item => ScreenReader.IsIn(item, one[place]));
        if (one.After("nth") is >= 0 and var nth)
            found = InReadingOrder(found).Skip((int)one.Number(nth) - 1).Take(1);
        return found;
    }

    /// <summary>Journeys count pixels as in a window of 1280x720, so that they hold in any other.</summary>
    public static float ZoomOf(Vector2 screen) => Math.Min(screen.X / 1280, screen.Y / 720);

    float Zoom => ZoomOf(picture.Screen);

    /// <summary>A place from the top left; numbers below zero count from the right and the bottom.</summary>
    Vector2 InWindow(Vector2 place) =>
        new(
            place.X * Zoom + (place.X < 0 ? picture.Screen.X : 0),
            place.Y * Zoom + (place.Y < 0 ? picture.Screen.Y : 0)
        );

    /// <summary>Whether its middle is at the line's X and Y, from the top left, and it is as wide as the line may say.</summary>
    bool LiesAt(ScreenItem item, JourneyLine one)
    {
        const float tolerance = 4;
        var wanted = InWindow(new Vector2((float)one.Number(1), (float)one.Number(2)));
        wanted.Y = picture.Screen.Y - wanted.Y;
        var rect = item.Object.Get<RectTransform>()!;
        var width = Vector3.Distance(rect.ToWorld(Vector2.Zero), rect.ToWorld(new Vector2(rect.Size.X, 0)));
        var hasWidth = one.After("wide") is var at && (at < 0 || Math.Abs(width - one.Number(at) * Zoom) < tolerance);
        return hasWidth && Vector2.Distance(item.Position, wanted) < tolerance;
    }

    /// <summary>Recycled cells lie in any order in their list, so they are counted by where they are.</summary>
    static IEnumerable<ScreenItem> InReadingOrder(IEnumerable<ScreenItem> items) =>
        items.OrderByDescending(item => MathF.Round(item.Position.Y / 24)).ThenBy(item => item.Position.X);

    /// <summary>Moves the mouse onto a thing, and follows it until it stands still.</summary>
    IEnumerable<JourneyStep> PointAt(JourneyLine one, bool mustAnswer)
    {
        var aside = one.After("aside") is >= 0 and var at
            ? new Vector2((float)one.Number(at), (float)one.Number(at + 1)) * Zoom
            : Vector2.Zero;
        for (var still = 0; still < 3; )
        {
            // A player who takes the mouse again after the pad shakes it first.
            if (devices.CapturesMouse && Find(one).Any())
                devices.MouseDelta += new Vector2(Shake, 0);
            var found = InReadingOrder(Find(one)).FirstOrDefault(item => !mustAnswer || Screen!.CanPress(item));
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
        var way = to - devices.MousePosition;
        devices.MousePosition = to;
        devices.MouseDelta += new Vector2(way.X, -way.Y);
        return way.Length();
    }

    IEnumerable<JourneyStep> Click(JourneyLine one) =>
        PointAt(one, mustAnswer: true).Concat(SetButton(true)).Concat(SetButton(false));

    IEnumerable<JourneyStep> Drag(JourneyLine one)
    {
        var way = new Vector2((float)one.Number(1), (float)one.Number(2)) * Zoom;
        return PointAt(one, mustAnswer: false).Concat(SetButton(true)).Concat(Move()).Concat(SetButton(false));

        IEnumerable<JourneyStep> Move()
        {
            for (var i = 0; i < DragFrames; i++)
            {
                MoveMouse(devices.MousePosition + way / DragFrames);
                yield return JourneyStep.Busy;
            }
        }
    }

    IEnumerable<JourneyStep> SetButton(bool down)
    {
        devices.Set(MouseButton.Left, down);
        yield return JourneyStep.Busy;
    }

    void Type(JourneyLine one) => devices.Typed += string.Join(' ', one.Arguments);

    /// <summary>Turns the wheel once, or with "until" again and again.</summary>
    IEnumerable<JourneyStep> Scroll(JourneyLine one)
    {
        var goal = one.After("until");
        while (goal < 0 || !Find(one, goal).Any())
        {
            devices.Scroll += new Vector2(0, (float)one.Number(0));
            foreach (var _ in Pause(0.15))
                yield return JourneyStep.Waiting;
            if (goal < 0)
                break;
        }
    }

    IEnumerable<JourneyStep> UseDevice(JourneyLine one)
    {
        var script = one.AsInput(InWindow);
        var start = time;
        while (true)
        {
            script.Advance(devices, time - start);
            if (time - start >= script.End)
                yield break;
            yield return JourneyStep.Busy;
        }
    }

    /// <summary>Ten presses a second, as an impatient player does it.</summary>
    IEnumerable<JourneyStep> Hammer(JourneyLine one)
    {
        for (var end = time + one.Number(1); time < end; )
            foreach (var step in Play($"tap {one[0]} 0.04").Concat(Pause(0.04)))
                yield return step;
    }

    IEnumerable<JourneyStep> Pause(double seconds)
    {
        for (var end = time + seconds; time < end; )
            yield return JourneyStep.Busy;
    }
}
