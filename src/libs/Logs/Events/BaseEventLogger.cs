using Engine.Hosting;
using Kestro.Json;
using Kestro.Libs.IO;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Kestro.Logs;

public interface IAnalyticsLogger
{
    void AddLoggerEvent(string etype, JObject eventData, bool sendImmediately);
}

/// <summary>Keeps two counters over runs.</summary>
public interface IAnalyticsDataSaver
{
    void SetLastEventID(long id);
    long GetLastEventID();
    void SetLogItemCounter(int counter);
    int GetLogItemCounter();
}

/// <summary>A queue of events that lasts over runs, in a file with one event a line. Each event gets a number of its
/// own. Whoever sends them takes them out; beyond its limit the queue keeps the younger half of it.</summary>
public partial class BaseEventLogger : IDisposable
{
    public const string ID = "cid",
        ETYPE = "etype";

    protected readonly LoggerData _eventsData;
    protected int _eventLogItemsLimit;
    readonly string _folderPath;

    public BaseEventLogger(
        IAnalyticsDataSaver? saver,
        LoggerData loggerData,
        int eventLogItemsLimit,
        string? folderPath = null
    )
    {
        _eventsData = loggerData;
        _eventLogItemsLimit = eventLogItemsLimit;
        loggerData.dataSaver = saver ?? loggerData.dataSaver;
        _folderPath = string.IsNullOrEmpty(folderPath)
            ? EnginePathsUtil.GameDataCombine("User", "Offline")
            : folderPath;
        Load();
    }

    public string eventQueueFilePath => FilesUtil.CombineToPath(_folderPath, "event_queue.dat", true);

    protected virtual bool ShouldBeLogged(string etype) => true;

    protected virtual void AddGeneralData(JObject data) => data.Add(ID, _eventsData.eventId);

    public void AddEvent(string etype, string key, JToken value) => AddEvent(etype, new JObject { [key] = value });

    /// <summary>The number is used up before the event exists, so that none is ever given twice.</summary>
    public virtual void AddEvent(string etype, JObject eventData)
    {
        if (!ShouldBeLogged(etype))
            return;
        _eventsData.eventId++;
        eventData.Add(ETYPE, etype);
        AddGeneralData(eventData);
        var made = new LoggerData.Event((long)eventData[ID]!, eventData.ToString(Formatting.None), etype);
        var events = _eventsData.Events;
        events.Add(made);
        if (events.Count <= _eventLogItemsLimit)
        {
            FilesUtil.AppendFileText(eventQueueFilePath, made.Text + Environment.NewLine, false);
            return;
        }
        events.RemoveRange(0, events.Count - _eventLogItemsLimit / 2);
        SaveAll();
    }

    public void RemoveEvent(JObject data) => RemoveEvent((long)data[ID]!);

    /// <summary>In memory; <see cref="SaveAll"/> makes it last.</summary>
    public void RemoveEvent(long id)
    {
        if (_eventsData.Events.FindLastIndex(one => one.Id == id) is >= 0 and var index)
            _eventsData.Events.RemoveAt(index);
    }

    public void RemoveEventsLessOrEqual(long id)
    {
        _eventsData.Events.RemoveRange(0, _eventsData.Events.FindLastIndex(one => one.Id <= id) + 1);
        SaveAll();
    }

    /// <summary>Someone else knows of later numbers.</summary>
    public virtual void SetEventIdIfHigher(long eventId)
    {
        RemoveEventsLessOrEqual(eventId);
        if (eventId > _eventsData.eventId)
            _eventsData.eventId = eventId;
    }

    public void SaveAll() =>
        FilesUtil.WriteFileText(
            eventQueueFilePath,
            string.Concat(_eventsData.Events.Select(one => one.Text + Environment.NewLine))
        );

    /// <summary>A line that was cut off, or isn't an event, goes: the next one would be written onto its end.</summary>
    void Load()
    {
        _eventsData.LoadEventId();
        if (FilesUtil.ReadFileText(eventQueueFilePath) is not { } text)
            return;
        _eventsData.Events.Clear();
        string? unreadable = null;
        foreach (var line in text.AsSpan().EnumerateLines())
        {
            if (line.IsEmpty)
                continue;
            if (Read(line.ToString()) is { } known)
                _eventsData.Events.Add(known);
            else
                unreadable ??= line.ToString();
        }
        if (unreadable != null)
            Log.Error($"BaseEventLogger: Event parse error: {unreadable}");
        if (unreadable != null || !text.EndsWith('\n'))
            SaveAll();
    }

    static LoggerData.Event? Read(string line)
    {
        try
        {
            var data = JObject.Parse(line);
            return data.ContainsKey(ID) && data.ContainsKey(ETYPE)
                ? new(data[ID]!.AsLong(), line, data[ETYPE]!.AsString()!)
                : null;
        }
        catch (Exception error)
            when (error
                    is JsonException
                        or FormatException
                        or InvalidCastException
                        or OverflowException
                        or ArgumentException
            )
        {
            return null;
        }
    }

    public virtual void Dispose() => GC.SuppressFinalize(this);
}
