using Newtonsoft.Json;

namespace Pexa.Meta.Platform.Notifications;

public enum RepeatIntervalUnit
{
    None,
    Day,
    Hour,
    Minute,
    Second,
}

public sealed record NotificationButton(string Title, string Message);

public sealed record NotificationCategory(string Identifier, IReadOnlyList<NotificationButton> Buttons);

/// <summary>A reminder, as it is configured and stored. Delays are in seconds.</summary>
public sealed class RichNotificationData
{
    public string Identifier { get; init; } = "";
    public string Name { get; init; } = "";
    public string Title { get; init; } = "";
    public string Message { get; init; } = "";

    /// <summary>The name of the notification channel.</summary>
    public string? ProfileName { get; init; }

    public string? BackgroundImage { get; init; }
    public long Delay { get; set; }

    /// <summary>Seconds that are subtracted from <see cref="Delay"/>.</summary>
    public long PreDelay { get; set; }

    public int BadgeNumber { get; init; } = 1;
    public bool HasAction { get; init; } = true;
    public RepeatIntervalUnit RepeatInterval { get; init; }

    /// <summary>When the reminder is shown, in local time.</summary>
    public DateTime FireDate { get; set; } = DateTime.Now;

    /// <summary>The image: a web address, or a sprite in the form "atlas:sprite".</summary>
    public string Attachment { get; init; } = "";

    public bool IsDownloadable { get; init; }
    public NotificationCategory? Category { get; init; }
    public string Sound { get; init; } = "default";

    [JsonIgnore]
    public bool isExpired => FireDate < DateTime.Now && RepeatInterval == RepeatIntervalUnit.None;

    public long GetProperDelay() => Delay - PreDelay;

    public void Activate() => FireDate = DateTime.Now.AddSeconds(GetProperDelay());

    /// <summary>Returns the id of the reminder on the platform. It is the same in every run.</summary>
    public int CalculateHash() => Name.Aggregate(0, (hash, unit) => unchecked(31 * hash + unit));

    public override string ToString()
    {
        var image = string.IsNullOrEmpty(BackgroundImage) ? "" : $"Image: {BackgroundImage}, ";
        var profile = string.IsNullOrEmpty(ProfileName) ? "" : $"Profile: {ProfileName}, ";
        return $"NotificationData [Name:{Name},Delay:{Delay},BadgeNumber:{BadgeNumber},{image}{profile}Title:{Title},Message:{Message}]";
    }
}
