/*
 * Describes reminders, their channels and the quiet hours as plain data for JSON. Property names
 * serve as the JSON keys by default, so renaming one changes the format that is read.
 */
using Newtonsoft.Json;

namespace Pexa.Meta.Configs.Settings;

public sealed class PushNotificationConfig
{
    /// <summary>
    /// Set this before PushNotificationNotDisturbInterval is first read: that property builds its
    /// interval from these times once and keeps it, so a later replacement has no effect there. The
    /// default starts and ends at 00:00.
    /// </summary>
    public NotDisturbTimeInterval notDisturbTimeInterval { get; set; } = new(default, default);
    public List<PushNotificationSettings> pushNotificationSettings { get; set; } = [];
    public List<NotificationChannel> pushNotificationChannels { get; set; } = [];

    /// <summary>The hours of the day in which no reminder is shown.</summary>
    [JsonIgnore]
    public DayTimeInterval PushNotificationNotDisturbInterval =>
        field ??= new(notDisturbTimeInterval.startTime, notDisturbTimeInterval.endTime);

    public sealed record NotDisturbTimeInterval(TimeSpan startTime, TimeSpan endTime);

    public sealed record NotificationChannel(
        string profileName,
        string channelName,
        string description,
        bool translate
    );
}

public sealed class PushNotificationSettings
{
    public string identifier { get; set; } = "";
    public string title { get; set; } = "";
    public string description { get; set; } = "";
    /// <summary>
    /// Both delays stay text and aren't parsed here, so malformed values pass unnoticed.
    /// </summary>
    public string push_delay { get; set; } = "5";
    public string pre_delay { get; set; } = "0";
    public string? profile_name { get; set; }
    public string? background_image { get; set; }
    public string? repeatInterval { get; set; }
    public Image? image { get; set; }
    public Button[]? buttons { get; set; }

    public sealed record Image(string? webUrl, PathInAtlas? pathInAtlas);

    public sealed record PathInAtlas(string atlasPath, string spriteName);

    public sealed record Button(string title, string action);
}
