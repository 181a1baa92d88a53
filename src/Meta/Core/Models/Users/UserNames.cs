namespace Pexa.Meta.Models.Users;

public sealed record UserConstants(int MinDisplayNameLength, int MaxDisplayNameLength);

/// <param name="Ranges">One row for each writing system, with pairs of character codes. Both ends of a range are
/// included.</param>
/// <param name="IgnoredSymbols">Characters that are allowed in names of any writing system.</param>
public sealed record UsernameRestrictions(int[][] Ranges, char[] IgnoredSymbols);

/// <summary>Whether the rules accept a name, and the name with its rude words masked.</summary>
public sealed record CensoredNickname(bool IsVerified, string? Nickname);
