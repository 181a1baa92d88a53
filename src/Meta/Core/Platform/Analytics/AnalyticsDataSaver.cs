using Kestro.Logs;
using Quorl;

namespace Pexa.Meta.Platform.Analytics;

/// <summary>Stores the counters of analytics events. Each change is written at once, so that no number is used twice
/// after a crash.</summary>
public sealed class AnalyticsDataSaver(PlayerPrefsBase prefs) : IAnalyticsDataSaver
{
    const string EVENT_ID_TAG = "event_id";
    const string LOG_PREF_NAME = "logItem";

    public void SetLastEventID(long id) => prefs.SetLong(EVENT_ID_TAG, id, saveNow: true);

    public long GetLastEventID() => prefs.GetLong(EVENT_ID_TAG);

    public void SetLogItemCounter(int counter) => prefs.SetInt(LOG_PREF_NAME, counter, saveNow: true);

    public int GetLogItemCounter() => prefs.GetInt(LOG_PREF_NAME, 1);
}
