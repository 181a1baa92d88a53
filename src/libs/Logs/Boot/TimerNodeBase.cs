/*
 * Measures nested loading phases and prints them as an indented tree. Creating a TimerNodeBase
 * starts its timer, registers its tag and attaches it to the parent, which must therefore exist
 * already; Stop or Dispose fixes the duration. SetParent chooses the root from which LogHierarchy
 * prints. The tags and the root are static and shared by all nodes until Clear drops them.
 */
using System.Diagnostics;
using System.Globalization;
using Engine.Hosting;

namespace Kestro.Logs;

/// <summary>Stopwatch with a name. It starts when it is created.</summary>
public sealed class Timer(string tag)
{
    readonly Stopwatch _sw = Stopwatch.StartNew();

    public string Tag { get; } = tag;

    /// <summary>Duration in milliseconds at the last stop.</summary>
    public double ResultDuration { get; private set; }
    public bool Stopped { get; private set; }

    /// <summary>
    /// Continues from the time measured so far: 30 ms before a stop and 20 ms after this call give
    /// 50 ms.
    /// </summary>
    public void Start() => _sw.Start();

    public void Stop()
    {
        _sw.Stop();
        ResultDuration = _sw.Elapsed.TotalMilliseconds;
        Stopped = true;
    }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"{Tag} : {ResultDuration} ms");
}

/// <summary>Phase of loading in a tree of phases, which can be printed as a report. Nodes find their parents by tag; if
/// a tag is used several times, the first node counts.</summary>
public sealed class TimerNodeBase : IDisposable
{
    const string Tab = "     ";
    const string Header = "================================  LOADING TIME RESULTS:  ================================";
    const string Footer = "========================================= END  =========================================";

    static readonly Dictionary<string, TimerNodeBase> Logs = [];
    static TimerNodeBase? _currentParent;

    readonly List<TimerNodeBase> _children = [];
    readonly ITimerLogger _logger;
    readonly Timer _timer;
    readonly bool _isDebugLog;

    public TimerNodeBase(ITimerLogger logger, string tag, string? parentTag = null, bool isDebugLog = false)
    {
        _logger = logger;
        _isDebugLog = isDebugLog;
        _timer = new Timer(tag);
        // Keeps the first node of a tag. A second "load" node isn't registered, and children that
        // name "load" go to the first.
        Logs.TryAdd(tag, this);
        if (string.IsNullOrEmpty(parentTag))
            return;
        // The node is registered by now and could find itself if both tags are equal. Being its
        // own child would make LogMeRecursive run without end.
        if (Logs.TryGetValue(parentTag, out var parent) && parent != this)
            parent.AddChild(this);
        else if (_currentParent != null)
            Log.Error($"No such parent: {parentTag}");
    }

    public string? LogString { get; private set; }

    public static void SetParent(TimerNodeBase node) => _currentParent = node;

    /// <summary>
    /// Tags left from an earlier loading would win over new nodes with the same tags, so call this
    /// before measuring again.
    /// </summary>
    public static void Clear()
    {
        _currentParent = null;
        Logs.Clear();
    }

    public static void LogHierarchy(ITimerLogger logger)
    {
        if (_currentParent is not { } root)
            return;
        // The root usually spans the whole loading and may still be running, so it is stopped to
        // get its duration. Children aren't stopped here; one that has not been stopped yet shows
        // 0 ms.
        if (!root._timer.Stopped)
            root.Stop();
        logger.Write(Header);
        root.LogMeRecursive(0);
        logger.Write(Footer);
    }

    public void AddChild(TimerNodeBase node) => _children.Add(node);

    public void Stop()
    {
        _timer.Stop();
        if (!_isDebugLog)
            return;
        LogString = ToString();
        Log.Info(LogString);
    }

    /// <summary>
    /// After an explicit Stop the duration stays the same, because the watch is no longer running,
    /// but a debug node logs its text again.
    /// </summary>
    public void Dispose() => Stop();

    public override string ToString() => _timer.ToString();

    /// <summary>
    /// Level 0 is indented by one Tab and level 2 by three, so the tree stands in from the header.
    /// </summary>
    public void LogMe(int tabLevel) => _logger.Write(string.Concat(Enumerable.Repeat(Tab, tabLevel + 1)) + this);

    public void LogMeRecursive(int tabLevel)
    {
        LogMe(tabLevel);
        foreach (var child in _children)
            child.LogMeRecursive(tabLevel + 1);
    }
}
