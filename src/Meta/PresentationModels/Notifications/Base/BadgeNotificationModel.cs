using System.Globalization;
using Engine.Entities;

namespace Pexa.Meta.PresentationModels;

public enum BadgeNotificationIconType
{
    Inactive,

    /// <summary>A plain dot.</summary>
    Default,

    /// <summary>A dot with the number.</summary>
    Count,
}

/// <summary>The mark on what the player has not looked at yet.</summary>
public readonly record struct BadgeNotificationModel(int Count, BadgeNotificationIconType NotificationType)
{
    public static BadgeNotificationModel Inactive => default;

    public FixedString32 CountText => Count > 99 ? "99+" : Count.ToString(CultureInfo.InvariantCulture);
}

/// <summary>Anything that has a badge.</summary>
public interface IBaseNotificator
{
    IObservable<BadgeNotificationModel> Model { get; }
}
