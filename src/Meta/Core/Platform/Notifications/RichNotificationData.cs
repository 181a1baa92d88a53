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

/// <summary>One reminder, as it is configured and as it is stored. Delays are seconds.</summary>
public sealed class RichNotificationData
{
    public string Identifier { get; init; } = "";
    public string Name { get; init; } = "";
    public string Title { get; init; } = "";
    public string Message { get; init; } = "";

    /// <summary>Its channel.</summary>
    public string? ProfileName { get; init; }

    public string? BackgroundImage { get; init; }
    public long Delay { get; set; }

    /// <summary>It comes so much earlier than its delay says.</summary>
    public long PreDelay { get; set; }

    public int BadgeNumber { get; init; } = 1;
    public bool HasAction { get; init; } = true;
    public RepeatIntervalUnit RepeatInterval { get; init; }

    /// <summary>In local time.</summary>
    public DateTime FireDate { get; set; } = DateTime.Now;

    /// <summary>A web address, or "atlas:sprite".</summary>
    public string Attachment { get; init; } = "";

    public bool IsDownloadable { get; init; }
    public NotificationCategory? Category { get; init; }
    public string Sound { get; init; } = "default";

    [JsonIgnore]
    public bool isExpired => FireDate < DateTime.Now && RepeatInterval == RepeatIntervalUnit.None;

    public long GetProperDelay() => Delay - PreDelay;

    public void Activate() => FireDate = DateTime.Now.AddSeconds(GetProperDelay());

    /// <summary>Its id with the platform, the same in every run.</summary>
    public int CalculateHash() => Name.Aggregate(0, (hash, unit) => unchecked(31 * hash + unit));

    public override string ToString()
    {
        var image = string.IsNullOrEmpty(BackgroundImage) ? "" : $"Image: {BackgroundImage}, ";
        var profile = string.IsNullOrEmpty(ProfileName) ? "" : $"Profile: {ProfileName}, ";
        return $"NotificationData [Name:{Name},Delay:{Delay},BadgeNumber:{BadgeNumber},{image}{profile}Title:{Title},Message:{Message}]";
    }
}
