namespace Pexa.Meta.Models.Story;

/// <param name="DojoChanged">Whether the dojo looks different from the previous chapter.</param>
public sealed record ChapterVisualSettings(string? DojoImage, string? DojoBg, bool DojoChanged);

/// <summary>A dialogue between two persons, line by line.</summary>
public sealed record DialogInfo(
    DialogPersonInfo? LeftPerson,
    DialogPersonInfo? RightPerson,
    IReadOnlyList<DialogTextInfo> Dialog
);

public sealed record DialogPersonInfo(string? Image, string? Name);

public sealed record DialogTextInfo(string? TextAlias, bool IsLeftPersonSpeaking);
