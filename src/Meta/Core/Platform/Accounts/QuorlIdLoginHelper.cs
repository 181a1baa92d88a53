/*
 * Turns the redirect address into a QuorlIdResult: cancelled, successful with both tokens, or
 * invalid. ResultOf makes its tests in that order, and each parses the address anew. The refresh
 * token's lifetime becomes a point in time here, by the same clock that QuorlIdRefreshTokenStorage
 * uses to judge expiry.
 */
using System.Collections.Specialized;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Pexa.Meta.Platform.Accounts;

/// <summary>Reads the address to which the sign-in page redirects the player. The address contains their tokens, so it
/// must never be logged.</summary>
public static partial class QuorlIdLoginHelper
{
    const string UserClosed = "userClosed";

    public static long Now => DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();

    /// <summary>
    /// Cancelling is tested first, because an address without tokens would otherwise be logged as
    /// an error.
    /// </summary>
    public static QuorlIdResult ResultOf(string url) =>
        IsUserCanceled(url) ? QuorlIdResult.Error(QuorlIdErrorMessage.UserCanceled)
        : TryGetQuorlIdTokens(url, out var token) ? QuorlIdResult.Success(token)
        : QuorlIdResult.Error(QuorlIdErrorMessage.InvalidParameters);

    public static bool IsUserCanceled(string url) => ParseQueryString(url)["error"] == UserClosed;

    /// <summary>
    /// NumberStyles.None accepts digits only: "3600000" is read, while "-1", " 1" or a missing
    /// lifetime gives no token.
    /// </summary>
    public static bool TryGetQuorlIdTokens(string url, [NotNullWhen(true)] out QuorlIdToken? token)
    {
        var query = ParseQueryString(url);
        token = null;
        if (query["atk"] is not { } atk)
            Log.Error("[QuorlId] Atk is empty");
        else if (query["rtk"] is not { } rtk)
            Log.Error("[QuorlId] Rtk is empty");
        else if (
            !long.TryParse(query["refreshExpiresIn"], NumberStyles.None, CultureInfo.InvariantCulture, out var life)
        )
            Log.Error("[QuorlId] Rtk refresh time is empty");
        else
            token = new()
            {
                atk = atk,
                rtk = rtk,
                refreshExpiresIn = life,
                refreshExpiresAt = GetRefreshExpiresAt(life),
            };
        return token != null;
    }

    /// <summary>
    /// The cap prevents an overflow: long.MaxValue plus Now would wrap to a negative time, which
    /// counts as expired.
    /// </summary>
    public static long GetRefreshExpiresAt(long refreshExpiresIn) =>
        Now + Math.Min(refreshExpiresIn, long.MaxValue / 2);

    public static NameValueCollection ParseQueryString(string url)
    {
        var values = new NameValueCollection();
        // "atk=a%2Bb#rtk=c" gives "a+b" and "c", so pairs after a # are found too. A name with an
        // empty value gives no pair and reads as null; a repeated name gives its values joined by
        // a comma.
        foreach (Match pair in Pair().Matches(url))
            values.Add(pair.Groups[1].Value, Uri.UnescapeDataString(pair.Groups[2].Value));
        return values;
    }

    [GeneratedRegex(@"(\w+)=([^&#]+)")]
    private static partial Regex Pair();
}
