using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

/// <summary>The kinds of popups of a seasonal event, in the order in which they are considered.</summary>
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

/// <summary>Remembers, with the account, the last event for which each kind of popup was shown.</summary>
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
