/*
 * Keeps one refresh token and its expiry time as two key chain entries, where an empty token means
 * that there is none. RefreshToken checks the token, sends it to the account service and stores
 * the answer through ParseAndStore. If the request or the parsing fails, subscribers get an
 * IOException. SetToken also stores tokens that come from a sign-in.
 */
using System.Globalization;
using Kestro.KeyChain;
using Newtonsoft.Json;

namespace Pexa.Meta.Platform.Accounts;

/// <summary>Stores the refresh token in the key chain, and exchanges it for new tokens.</summary>
public sealed class QuorlIdRefreshTokenStorage(IKeyChainStorage keyChain, IAppSettings<QuorlIdSettings> settings)
{
    const string REFRESH_URL = "auth/refresh";
    const string TokenKey = "quorl_id_rtk";
    const string ExpiryKey = "quorl_id_rtk_expires";

    string Rtk => keyChain.Get(TokenKey) ?? "";

    /// <summary>Whether there is a token that hasn't expired. An expired token is deleted.</summary>
    public bool HasValidToken()
    {
        if (Rtk == "")
            return false;
        // A missing or unreadable expiry time counts as expired. A token that ends in this very
        // millisecond is still valid.
        if (
            long.TryParse(keyChain.Get(ExpiryKey), CultureInfo.InvariantCulture, out var end)
            && end >= QuorlIdLoginHelper.Now
        )
            return true;
        Log.Info("[QuorlId] Rtc token has expired");
        CleanQuorlIdRtk();
        return false;
    }

    /// <summary>
    /// Defer runs the check and the request at each subscription, with the token stored at that
    /// moment; the call alone does nothing.
    /// </summary>
    public IObservable<QuorlIdToken> RefreshToken() =>
        Observable.Defer(() =>
        {
            Log.Info("[QuorlId] Start refresh token");
            // The token may have expired or been deleted between the caller's own check and the
            // subscription.
            if (!HasValidToken())
                return Failure("[QuorlId] Rtk has expired");
            // Catch comes after Select, so it also turns the exception that ParseAndStore throws
            // into a Failure.
            return AccountWeb
                .Get(settings.Settings.ApiUrl + REFRESH_URL, Rtk)
                .Select(ParseAndStore)
                .Catch(
                    (Exception error) =>
                        Failure(
                            error is TimeoutException
                                ? "[QuorlId] Request timed out"
                                : $"[QuorlId] Error refreshing tokens: {error.Message}"
                        )
                );
        });

    public void SetToken(QuorlIdToken token) =>
        Write(token.rtk, token.refreshExpiresAt.ToString(CultureInfo.InvariantCulture));

    public void CleanQuorlIdRtk()
    {
        // Without a stored token the key chain isn't written to.
        if (Rtk != "")
            Write("", "");
    }

    static IObservable<QuorlIdToken> Failure(string message) =>
        Observable.Throw<QuorlIdToken>(new IOException(message));

    QuorlIdToken ParseAndStore(string json)
    {
        // Both tokens must be there and not empty. Otherwise nothing is stored, and the old token
        // remains.
        if (JsonConvert.DeserializeObject<QuorlIdToken>(json) is not { atk.Length: > 0, rtk.Length: > 0 } token)
            throw new InvalidDataException("The answer holds no tokens.");
        Log.Info("[QuorlId] Tokens refreshed successfully!");
        // The answer is taken to give a duration, which must become a time before SetToken stores
        // it, because HasValidToken compares it with the clock.
        token.refreshExpiresAt = QuorlIdLoginHelper.GetRefreshExpiresAt(token.refreshExpiresIn);
        SetToken(token);
        return token;
    }

    /// <summary>On a full disk, signing in and out goes on. The next start then asks the player to do it again.</summary>
    void Write(string token, string expiry)
    {
        // Only these two kinds of error are logged and dropped; others reach the caller.
        try
        {
            keyChain.Set(TokenKey, token);
            keyChain.Set(ExpiryKey, expiry);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[QuorlId] The refresh token can't be saved: {error.Message}");
        }
    }
}
