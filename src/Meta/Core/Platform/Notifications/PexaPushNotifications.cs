using Newtonsoft.Json;

namespace Pexa.Meta.Platform.Notifications;

/// <summary>The list of scheduled reminders.</summary>
public interface IPushNotifications
{
    List<RichNotificationData> GetNotifications();

    /// <summary>Removes expired reminders.</summary>
    void Refresh();

    /// <summary>Adds a reminder. It replaces an existing one with the same identifier.</summary>
    /// <param name="delay">Delay in seconds; 0 to keep the delay of <paramref name="record"/>.</param>
    void Add(RichNotificationData? record, string identifier, long delay, bool ignorePredelay);

    RichNotificationData? GetNotificationByName(string name);
    void Save();
}

/// <summary>Stores the list of reminders in a file, and moves reminders out of the quiet hours.</summary>
public sealed class PexaPushNotifications(string path, IAppSettings<PushNotificationConfig> config)
    : IPushNotifications,
        IInitializable
{
    readonly List<RichNotificationData> _records = [];

    /// <summary>Returns the delay, extended to the end of the quiet hours if it ends within them.</summary>
    public static long GetTimeToEndNotDisturbInterval(DayTimeInterval quiet, DateTime now, long delay)
    {
        var fire = now.AddSeconds(delay);
        if (!quiet.Include(fire))
            return delay;
        var shift = (long)(quiet.EndTime - fire.TimeOfDay).TotalSeconds;
        return delay + (shift < 0 ? shift + TimeSpan.SecondsPerDay : shift);
    }

    public void Initialize()
    {
        try
        {
            if (File.Exists(path))
                Load(File.ReadAllText(path));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The reminders of the last run can't be read: {error.Message}");
        }
    }

    void Load(string json)
    {
        try
        {
            // A file that was damaged or edited can hold null where the game never writes it.
            var stored = JsonConvert.DeserializeObject<RichNotificationData?[]>(json) ?? [];
            _records.AddRange(
                stored
                    .OfType<RichNotificationData>()
                    .Where(record => record is { Name: not null, Identifier: not null })
            );
        }
        catch (JsonException error)
        {
            Log.Error($"Can't deserialize file from {path} with exception {error.Message}");
            File.Delete(path);
        }
    }

    public List<RichNotificationData> GetNotifications() => _records;

    public RichNotificationData? GetNotificationByName(string name) => _records.Find(record => record.Name == name);

    public void Refresh() => _records.RemoveAll(record => record.isExpired);

    public void Add(RichNotificationData? record, string identifier, long delay, bool ignorePredelay)
    {
        if (record == null)
            return;
        var quiet = config.Settings.PushNotificationNotDisturbInterval;
        record.Delay = GetTimeToEndNotDisturbInterval(quiet, DateTime.Now, delay > 0 ? delay : record.Delay);
        if (ignorePredelay)
            record.PreDelay = 0;
        record.Activate();

        var index = _records.FindIndex(other => other.Identifier == identifier);
        if (index >= 0)
            _records[index] = record;
        else
            _records.Add(record);
    }

    public void Save()
    {
        try
        {
            SafeFile.Write(path, JsonConvert.SerializeObject(_records), throughCaches: false);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The reminders won't outlast this run: {error.Message}");
        }
    }
}
