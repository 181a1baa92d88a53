using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Kestro.Localization;

namespace Pexa.Meta.Platform.Notifications;

public interface INotificationsPoolHolder
{
    IEnumerable<RichNotificationData> GetAllNotifications();
    bool TryGetNotificationByIdentifier(string identifier, [NotNullWhen(true)] out RichNotificationData? record);
}

/// <summary>The configured reminders in the player's language. If two have the same identifier, the first is
/// used.</summary>
public sealed class NotificationsPoolHolder(
    IAppSettings<PushNotificationConfig> config,
    ILocalizationProvider localization
) : INotificationsPoolHolder
{
    Dictionary<string, RichNotificationData>? _pool;
    ExtSystemLanguage _language;

    Dictionary<string, RichNotificationData> Pool
    {
        get
        {
            if (_pool != null && _language == localization.Language)
                return _pool;
            _language = localization.Language;
            return _pool = config
                .Settings.pushNotificationSettings.DistinctBy(entry => entry.identifier)
                .ToDictionary(entry => entry.identifier, ToRecord);
        }
    }

    /// <summary>Computes a product such as "24*60*60". A factor that is no number counts as 0.</summary>
    public static long FromStringToLong(string? text) =>
        (text ?? "")
            .Replace(" ", "")
            .Split('*')
            .Select(part => int.TryParse(part, CultureInfo.InvariantCulture, out var factor) ? factor : 0)
            .Aggregate((product, factor) => unchecked(product * factor));

    public IEnumerable<RichNotificationData> GetAllNotifications() => Pool.Values;

    public bool TryGetNotificationByIdentifier(
        string identifier,
        [NotNullWhen(true)] out RichNotificationData? record
    ) => Pool.TryGetValue(identifier, out record);

    RichNotificationData ToRecord(PushNotificationSettings entry)
    {
        var isOnTheWeb = !string.IsNullOrWhiteSpace(entry.image?.webUrl);
        var inAtlas = entry.image?.pathInAtlas is { } path ? $"{path.atlasPath}:{path.spriteName}" : "";
        var title = string.IsNullOrWhiteSpace(entry.title) ? NotificationsConstants.DEFAULT_TITLE : entry.title;
        var buttons = (entry.buttons ?? []).Select(button => new NotificationButton(button.title, button.action));
        return new RichNotificationData
        {
            Identifier = entry.identifier,
            Name = $"push_{entry.identifier}",
            Title = localization.Get(title).Value,
            Message = string.IsNullOrWhiteSpace(entry.description) ? "" : localization.Get(entry.description).Value,
            Delay = FromStringToLong(entry.push_delay),
            PreDelay = FromStringToLong(entry.pre_delay),
            Attachment = isOnTheWeb ? entry.image!.webUrl! : inAtlas,
            IsDownloadable = isOnTheWeb,
            Category = new NotificationCategory(entry.identifier, [.. buttons]),
            ProfileName = entry.profile_name,
            BackgroundImage = entry.background_image,
            RepeatInterval = Enum.TryParse(entry.repeatInterval, ignoreCase: true, out RepeatIntervalUnit unit)
                ? unit
                : RepeatIntervalUnit.None,
        };
    }
}
