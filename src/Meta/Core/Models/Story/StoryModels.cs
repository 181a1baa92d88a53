namespace Pexa.Meta.Models.Story;

/// <param name="DojoChanged">The dojo looks different from the chapter before.</param>
public sealed record ChapterVisualSettings(string? DojoImage, string? DojoBg, bool DojoChanged);

/// <summary>A talk between two, line by line.</summary>
public sealed record DialogInfo(
    DialogPersonInfo? LeftPerson,
    DialogPersonInfo? RightPerson,
    IReadOnlyList<DialogTextInfo> Dialog
);

public sealed record DialogPersonInfo(string? Image, string? Name);

public sealed record DialogTextInfo(string? TextAlias, bool IsLeftPersonSpeaking);
