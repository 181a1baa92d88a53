using System.Diagnostics;
using Engine.Content;
using Engine.Input;
using Engine.Rendering;

namespace Engine.UI.Journeys;

/// <summary>What a command of a journey does in a frame.</summary>
public enum JourneyStep
{
    /// <summary>It is at work, and goes on in the next frame.</summary>
    Busy,

    /// <summary>It can't be done yet. A line that waits too long fails.</summary>
    Waiting,
}

/// <summary>Plays a game from a script, through the real devices and hit tests. Lines with a time are an
/// <see cref="InputScript"/>; the others run one after the other, each waiting until it can. docs/journeys.md lists them.</summary>
public sealed partial class Journey
{
    /// <summary>The command that waits for the game to quit by itself.</summary>
    public const string EndsVerb = "ends";

    /// <summary>Seconds of game time that a line waits unless it says "within".</summary>
    const double DefaultPatience = 20;

    /// <summary>A fast run must not fail for work on other threads that it has outrun, so a line gets this much real time too.</summary>
    static readonly TimeSpan RealPatience = TimeSpan.FromSeconds(15);

    readonly Dictionary<string, Func<JourneyLine, IEnumerable<JourneyStep>>> commands = [];
    readonly Queue<JourneyLine> lines;
    readonly InputScript[] timed;
    readonly InputDevices devices;
    readonly RenderScene picture;
    JourneyLine? line;
    IEnumerator<JourneyStep>? steps;
    double time;
    double lineStarted;
    long lineStartedInRealTime;

    public Journey(IReadOnlyList<JourneyLine> script, InputDevices devices, RenderScene picture)
    {
        this.devices = devices;
        this.picture = picture;
        timed = [.. script.Where(one => one.IsTimed).Select(one => one.AsInput(InWindow))];
        lines = new(script.Where(one => !one.IsTimed));
        HasSteps = lines.Count > 0;
        AddScreenCommands();
    }

    /// <summary>It has lines without a time, and so an end.</summary>
    public bool HasSteps { get; }

    public bool IsDone => HasSteps && line == null && lines.Count == 0;

    /// <summary>The first line that is not done, other than one that only waits for the game to end.</summary>
    public JourneyLine? Remaining =>
        lines.Prepend(IsPressingToQuit ? null : line).FirstOrDefault(one => one is { Verb: not EndsVerb });

    /// <summary>A press that quits the game gets no frame to finish in.</summary>
    bool IsPressingToQuit => line?.Verb is "click" or "tap" && lines.FirstOrDefault()?.Verb == EndsVerb;

    /// <summary>The current line has waited out its game time; whoever runs frames should slow down to real time.</summary>
    public bool IsOverdue { get; private set; }

    /// <summary>The current line deals with a wish to quit, so the run must not end by it.</summary>
    public bool TakesOverQuitting { get; set; }

    /// <summary>Adds a command that may take several frames.</summary>
    public void Add(string verb, Func<JourneyLine, IEnumerable<JourneyStep>> command) => commands[verb] = command;

    /// <summary>Adds a command that is tried in each frame until it answers true.</summary>
    public void Add(string verb, Func<JourneyLine, bool> attempt) => Add(verb, one => Until(() => attempt(one)));

    /// <summary>Adds a command that is done at once.</summary>
    public void Add(string verb, Action<JourneyLine> action) =>
        Add(
            verb,
            one =>
            {
                action(one);
                return Enumerable.Empty<JourneyStep>();
            }
        );

    /// <summary>For a command that makes up lines of its own: the frames of one, and another for the game to take it in. It has no time limit.</summary>
    public IEnumerable<JourneyStep> Play(string text) =>
        JourneyLine
            .Parse(text, "made up")
            .SelectMany(one => CommandOf(one)(one))
            .Select(_ => JourneyStep.Busy)
            .Append(JourneyStep.Busy);

    /// <summary>Writes the input of the coming frame. Throws, with what is on the screen, when a line can't be done.</summary>
    public void Advance(double now)
    {
        time = now;
        IsOverdue = false;
        foreach (var script in timed)
            script.Advance(devices, time);
        if (line == null && lines.TryDequeue(out var next))
            Begin(next);
        if (line == null)
            return;
        if (!steps!.MoveNext())
            line = null;
        else if (steps.Current == JourneyStep.Waiting)
            CheckPatience(line);
    }

    void Begin(JourneyLine next)
    {
        var command = CommandOf(next);
        line = next;
        lineStarted = time;
        lineStartedInRealTime = Stopwatch.GetTimestamp();
        steps = command(next).GetEnumerator();
    }

    Func<JourneyLine, IEnumerable<JourneyStep>> CommandOf(JourneyLine one) =>
        commands.GetValueOrDefault(one.Verb)
        ?? throw one.Error($"There is no such command here.{Nearest.Hint(one.Verb, commands.Keys)}");

    void CheckPatience(JourneyLine waiting)
    {
        var patience = waiting.After("within") is >= 0 and var at ? waiting.Number(at) : DefaultPatience;
        IsOverdue = time - lineStarted > patience;
        var realTime = Stopwatch.GetElapsedTime(lineStartedInRealTime);
        if (IsOverdue && realTime.TotalSeconds > Math.Min(patience, RealPatience.TotalSeconds))
            throw waiting.Error($"Not possible within {patience} s.\n{Describe()}");
    }

    static IEnumerable<JourneyStep> Until(Func<bool> isDone)
    {
        while (!isDone())
            yield return JourneyStep.Waiting;
    }
}
