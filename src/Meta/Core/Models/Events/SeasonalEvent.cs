using System.Numerics;

namespace Pexa.Meta.Models.SeasonEvent;

/// <summary>A stretch of time with up to three pop-ups. Dates are Unix milliseconds.</summary>
/// <param name="Conditions">Without them no pop-up is shown.</param>
public sealed record SeasonalEvent(
    int Id,
    long StartDate,
    long EndDate,
    SeasonalPopups? Popups,
    SCPopupConditions? Conditions
);

public sealed record SeasonalPopups(EventPopupInfo? AtStart, EventPopupInfo? AtEnd, EventPopupInfo? Mid);

/// <param name="OrtellPathLvl">The roadmap level that the pop-up in the middle waits for.</param>
/// <param name="MatchesNeeded">Before any of the pop-ups.</param>
/// <param name="DayBeforeDate">When the last pop-up is due; without it there is none.</param>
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
