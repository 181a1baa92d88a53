namespace Pexa.Meta.Models.Users;

public sealed record UserConstants(int MinDisplayNameLength, int MaxDisplayNameLength);

/// <param name="Ranges">One row for each writing system: pairs of character codes, both ends included.</param>
/// <param name="IgnoredSymbols">Allowed in a name of any writing system.</param>
public sealed record UsernameRestrictions(int[][] Ranges, char[] IgnoredSymbols);

/// <summary>The rules' verdict on a name, and the name with its rude words covered.</summary>
public sealed record CensoredNickname(bool IsVerified, string? Nickname);
