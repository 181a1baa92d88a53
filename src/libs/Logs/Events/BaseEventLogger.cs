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

/// <summary>Stores two counters permanently.</summary>
public interface IAnalyticsDataSaver
{
    void SetLastEventID(long id);
    long GetLastEventID();
    void SetLogItemCounter(int counter);
    int GetLogItemCounter();
}

/// <summary>Queue of events that is stored in a file, one event in each line. Each event gets a unique number. Whoever
/// sends the events removes them. If the queue exceeds its limit, the older half is dropped.</summary>
public partial class BaseEventLogger : IDisposable
{
    public const string ID = "cid",
        ETYPE = "etype";

    protected readonly LoggerData _eventsData;
    protected int _eventLogItemsLimit;
    readonly string _folderPath;

    /// <summary>Whether the file differs from the queue, or ends with half a line. The next event writes all of it
    /// anew.</summary>
    protected bool _isFileBehind;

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

    /// <summary>Adds an event. Its number is saved first, so that no number is ever used twice.</summary>
    public virtual void AddEvent(string etype, JObject eventData)
    {
        if (!ShouldBeLogged(etype))
            return;
        _eventsData.eventId++;
        eventData.Add(ETYPE, etype);
        AddGeneralData(eventData);
        var newEvent = new LoggerData.Event((long)eventData[ID]!, eventData.ToString(Formatting.None), etype);
        var events = _eventsData.Events;
        events.Add(newEvent);
        if (events.Count <= _eventLogItemsLimit && !_isFileBehind)
        {
            FilesUtil.AppendFileText(eventQueueFilePath, newEvent.Text + Environment.NewLine, false);
            return;
        }
        if (events.Count > _eventLogItemsLimit)
            events.RemoveRange(0, events.Count - _eventLogItemsLimit / 2);
        SaveAll();
    }

    public void RemoveEvent(JObject data) => RemoveEvent((long)data[ID]!);

    /// <summary>Removes an event in memory only; call <see cref="SaveAll"/> to save the change.</summary>
    public void RemoveEvent(long id)
    {
        if (_eventsData.Events.FindLastIndex(logged => logged.Id == id) is >= 0 and var index)
            _eventsData.Events.RemoveAt(index);
    }

    public void RemoveEventsLessOrEqual(long id)
    {
        _eventsData.Events.RemoveRange(0, _eventsData.Events.FindLastIndex(logged => logged.Id <= id) + 1);
        SaveAll();
    }

    /// <summary>Raises the last number if the given one is higher, for example when the server knows later
    /// events.</summary>
    public virtual void SetEventIdIfHigher(long eventId)
    {
        RemoveEventsLessOrEqual(eventId);
        if (eventId > _eventsData.eventId)
            _eventsData.eventId = eventId;
    }

    public void SaveAll()
    {
        FilesUtil.WriteFileText(
            eventQueueFilePath,
            string.Concat(_eventsData.Events.Select(logged => logged.Text + Environment.NewLine))
        );
        _isFileBehind = false;
    }

    /// <summary>Returns null if there is no queue, or none that can be read.</summary>
    string? ReadQueue()
    {
        try
        {
            return FilesUtil.ReadFileText(eventQueueFilePath);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            SafeFile.SetAside(eventQueueFilePath, error.Message);
            return null;
        }
    }

    /// <summary>Loads the file without its incomplete and invalid lines.</summary>
    void Load()
    {
        _eventsData.LoadEventId();
        if (ReadQueue() is not { } text)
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
        _isFileBehind = unreadable != null || !text.EndsWith('\n');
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
