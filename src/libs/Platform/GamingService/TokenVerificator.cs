/*
 * Decides whether a token is usable by running only the checks chosen in the options.
 * SaveReceiptTime sets the start of the token's lifetime, and SetVerifiedToken the token that
 * counts as used; Verify changes neither.
 */
using Engine.Hosting;

namespace Kestro.GamingService;

[Flags]
public enum VerificationOptions
{
    None = 0,
    Empty = 1,
    Expiration = 2,
    Reuse = 4,
    All = Empty | Expiration | Reuse,
}

/// <summary>Checks whether a platform's token can still be used.</summary>
public sealed class TokenVerificator(VerificationOptions options)
{
    double _tokenReciptTime;
    string? _currentToken;

    static double Now => GameHost.Current!.RealTime;

    public void SetVerifiedToken(string token) => _currentToken = token;

    public void SaveReceiptTime() => _tokenReciptTime = Now;

    public bool Verify(string? token, long expirationTimeInSecs)
    {
        var isEmpty = string.IsNullOrEmpty(token);
        // The expiration is a lifetime counted from receipt, not a point in time: with 3600 and
        // receipt at 100, the token is old from 3700 on. Zero or less means that it doesn't
        // expire.
        var isOld = expirationTimeInSecs > 0 && expirationTimeInSecs <= Now - _tokenReciptTime;
        if (options.HasFlag(VerificationOptions.Empty) && isEmpty)
            Log.Info("Token is empty");
        else if (options.HasFlag(VerificationOptions.Expiration) && isOld)
            Log.Info("Token expired");
        else if (options.HasFlag(VerificationOptions.Reuse) && !isEmpty && token == _currentToken)
            Log.Info("Token used twice");
        else
            return true;
        return false;
    }
}
