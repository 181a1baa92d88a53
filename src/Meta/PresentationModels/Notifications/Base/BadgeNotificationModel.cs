using System.Globalization;
using Engine.Entities;

namespace Pexa.Meta.PresentationModels;

public enum BadgeNotificationIconType
{
    Inactive,

    /// <summary>A dot without a number.</summary>
    Default,

    /// <summary>A dot that shows how many things are new.</summary>
    Count,
}

/// <summary>
/// The badge on a button or an item: how many things in it the player has not seen yet, and how that is drawn.
/// </summary>
public readonly record struct BadgeNotificationModel(int Count, BadgeNotificationIconType NotificationType)
{
    public static BadgeNotificationModel Inactive => default;

    public FixedString32 CountText => Count > 99 ? "99+" : Count.ToString(CultureInfo.InvariantCulture);
}

/// <summary>Publishes the state of a badge.</summary>
public interface IBaseNotificator
{
    IObservable<BadgeNotificationModel> Model { get; }
}
