using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>In the order in which they are tried.</summary>
public enum SeasonPopupEventType
{
    Start,
    End,
    MidSeason,
}

public interface ISeasonEventPopupStatusProvider
{
    bool IsShown(SeasonPopupEventType type, int eventId);
    void MarkShown(SeasonPopupEventType type, int eventId);
}

/// <summary>Keeps with the account, for each kind of popup, the last event that showed it.</summary>
public sealed class SeasonEventPopupStatusProvider(IVariableStorage storage) : ISeasonEventPopupStatusProvider
{
    public const string SEASON_EVENT_START = "evts";
    public const string SEASON_EVENT_END = "evte";
    public const string SEASON_EVENT_MID = "evtm";

    public static string PopupTypeKey(SeasonPopupEventType type) =>
        type switch
        {
            SeasonPopupEventType.Start => SEASON_EVENT_START,
            SeasonPopupEventType.End => SEASON_EVENT_END,
            SeasonPopupEventType.MidSeason => SEASON_EVENT_MID,
            _ => throw new ArgumentOutOfRangeException(nameof(type), $"Not supported type {type}"),
        };

    public bool IsShown(SeasonPopupEventType type, int eventId)
    {
        var shownId = 0;
        return storage.TryGetValueInt(PopupTypeKey(type), ref shownId) && shownId == eventId;
    }

    public void MarkShown(SeasonPopupEventType type, int eventId)
    {
        storage.SetValue(PopupTypeKey(type), eventId);
        storage.Save();
    }
}
