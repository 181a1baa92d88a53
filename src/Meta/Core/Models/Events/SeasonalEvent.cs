using System.Numerics;

namespace Pexa.Meta.Models.SeasonEvent;

/// <summary>A period with up to three pop-ups. Dates are in milliseconds since 1970.</summary>
/// <param name="Conditions">When the pop-ups are shown; null if none is shown.</param>
public sealed record SeasonalEvent(
    int Id,
    long StartDate,
    long EndDate,
    SeasonalPopups? Popups,
    SCPopupConditions? Conditions
);

public sealed record SeasonalPopups(EventPopupInfo? AtStart, EventPopupInfo? AtEnd, EventPopupInfo? Mid);

/// <param name="OrtellPathLvl">The roadmap level from which on the middle pop-up is shown.</param>
/// <param name="MatchesNeeded">Number of matches that must be played before any of the pop-ups is shown.</param>
/// <param name="DayBeforeDate">When the last pop-up is shown; null if there is none.</param>
public sealed record SCPopupConditions(int? OrtellPathLvl, int? MatchesNeeded, long? DayBeforeDate);

public sealed record EventPopupInfo(
    string Title,
    string Description,
    string? Image,
    string? LeftButtonAlias,
    string? RightButtonAlias,
    string? Url,
    string? AltUrl,
    Vector2? Offset,
    Vector2? Resolution,
    string BgImage
);
