using System.Diagnostics;
using Engine.Content;
using Engine.Input;
using Engine.Rendering;

namespace Engine.UI.Journeys;

/// <summary>What a command of a journey reports after each frame.</summary>
public enum JourneyStep
{
    /// <summary>The command is at work, and goes on in the next frame.</summary>
    Busy,

    /// <summary>The command can't be carried out yet. A line that waits too long fails.</summary>
    Waiting,
}

/// <summary>Plays the game from a script, through the real devices and hit tests. Lines with a time are an
/// <see cref="InputScript"/>. The others run one after the other, each waiting until it is possible. docs/journeys.md
/// lists the commands.</summary>
public sealed partial class Journey
{
    /// <summary>The command that waits for the game to quit by itself.</summary>
    public const string EndsVerb = "ends";

    /// <summary>Seconds of game time that a line may wait, unless it says "within".</summary>
    const double DefaultPatience = 20;

    /// <summary>Real time that a line may wait as well. A run that is faster than real time would otherwise fail
    /// because work on other threads can't keep up.</summary>
    static readonly TimeSpan RealPatience = TimeSpan.FromSeconds(15);

    readonly Dictionary<string, Func<JourneyLine, IEnumerable<JourneyStep>>> commands = [];
    readonly Queue<JourneyLine> lines;
    readonly InputScript[] timed;
    readonly InputDevices devices;
    readonly RenderScene picture;
    JourneyLine? currentLine;
    IEnumerator<JourneyStep>? steps;
    double time;
    double lineStarted;
    long lineStartedInRealTime;

    public Journey(IReadOnlyList<JourneyLine> script, InputDevices devices, RenderScene picture)
    {
        this.devices = devices;
        this.picture = picture;
        timed = [.. script.Where(line => line.IsTimed).Select(line => line.AsInput(InWindow))];
        lines = new(script.Where(line => !line.IsTimed));
        HasSteps = lines.Count > 0;
        AddScreenCommands();
    }

    /// <summary>True if there are lines without a time, and so an end.</summary>
    public bool HasSteps { get; }

    public bool IsDone => HasSteps && currentLine == null && lines.Count == 0;

    /// <summary>The first line that is not done, leaving out the line that waits for the game to end.</summary>
    public JourneyLine? Remaining =>
        lines.Prepend(IsPressingToQuit ? null : currentLine).FirstOrDefault(line => line is { Verb: not EndsVerb });

    /// <summary>True while the current line presses what quits the game. Such a line never finishes, since no frame
    /// follows.</summary>
    bool IsPressingToQuit => currentLine?.Verb is "click" or "tap" && lines.FirstOrDefault()?.Verb == EndsVerb;

    /// <summary>True once the current line has used up its game time. Whoever runs the frames should then slow down to
    /// real time.</summary>
    public bool IsOverdue { get; private set; }

    /// <summary>True while the current line itself deals with a request to quit, so that the request must not end the
    /// run.</summary>
    public bool TakesOverQuitting { get; set; }

    /// <summary>Time from which the lines with a time are counted.</summary>
    public double Start { get; set; }

    /// <summary>Adds a command that may take several frames.</summary>
    public void Add(string verb, Func<JourneyLine, IEnumerable<JourneyStep>> command) => commands[verb] = command;

    /// <summary>Adds a command that is tried in each frame until it returns true.</summary>
    public void Add(string verb, Func<JourneyLine, bool> attempt) => Add(verb, line => Until(() => attempt(line)));

    /// <summary>Adds a command that is done within a frame.</summary>
    public void Add(string verb, Action<JourneyLine> action) =>
        Add(
            verb,
            line =>
            {
                action(line);
                return Enumerable.Empty<JourneyStep>();
            }
        );

    /// <summary>Runs lines that a command made up itself, and then a frame more for the game to react. These lines have
    /// no time limit.</summary>
    public IEnumerable<JourneyStep> Play(string text) =>
        JourneyLine
            .Parse(text, "made up")
            .SelectMany(line => CommandOf(line)(line))
            .Select(_ => JourneyStep.Busy)
            .Append(JourneyStep.Busy);

    /// <summary>Writes the input of the coming frame. Throws when a line can't be carried out, and tells what is on the
    /// screen.</summary>
    public void Advance(double now)
    {
        time = now;
        IsOverdue = false;
        foreach (var script in timed)
            script.Advance(devices, time - Start);
        if (currentLine == null && lines.TryDequeue(out var next))
            Begin(next);
        if (currentLine == null)
            return;
        if (!steps!.MoveNext())
            currentLine = null;
        else if (steps.Current == JourneyStep.Waiting)
            CheckPatience(currentLine);
    }

    void Begin(JourneyLine next)
    {
        var command = CommandOf(next);
        currentLine = next;
        lineStarted = time;
        lineStartedInRealTime = Stopwatch.GetTimestamp();
        steps = command(next).GetEnumerator();
    }

    Func<JourneyLine, IEnumerable<JourneyStep>> CommandOf(JourneyLine line) =>
        commands.GetValueOrDefault(line.Verb)
        ?? throw line.Error($"There is no such command here.{Nearest.Hint(line.Verb, commands.Keys)}");

    void CheckPatience(JourneyLine waiting)
    {
        var patience = waiting.After("within") is >= 0 and var index ? waiting.Number(index) : DefaultPatience;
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
