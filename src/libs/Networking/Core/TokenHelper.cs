using System.Buffers.Text;
using System.Text;

namespace Kestro.Networking;

/// <summary>Logs whether a login token has expired.</summary>
public static class TokenHelper
{
    const string DateFormat = "yy.MM.dd HH:mm:ss";

    /// <summary>Checks a token on phones; other platforms have no such tokens.</summary>
    public static void CheckToken(string? token, Timestamp? timestamp)
    {
        if (!OperatingSystem.IsAndroid() || string.IsNullOrEmpty(token) || timestamp == null)
            return;
        var now = DateTime.UnixEpoch.AddMilliseconds(timestamp.Value);
        var end = GetExpDateFromToken(token);
        if (end == DateTime.MinValue)
            return;
        if (now > end)
            Log.Error($"Token is expired{Text(now)} > {Text(end)}");
        else
            Log.Info("Token is valid");

        static string Text(DateTime date) => date.ToString(DateFormat, CultureInfo.InvariantCulture);
    }

    /// <summary>Returns the expiry date of a token, or the earliest possible date if it can't be read.</summary>
    public static DateTime GetExpDateFromToken(string token)
    {
        if (token.Split('.') is not [_, var payload, ..])
            return DateTime.MinValue;
        try
        {
            var text = Encoding.UTF8.GetString(Base64Url.DecodeFromChars(payload));
            var start = text.IndexOf("exp", StringComparison.Ordinal) + 5;
            return
                start >= 5
                && text.Length >= start + 10
                && long.TryParse(text.AsSpan(start, 10), CultureInfo.InvariantCulture, out var seconds)
                ? DateTime.UnixEpoch.AddSeconds(seconds)
                : DateTime.MinValue;
        }
        catch (FormatException)
        {
            return DateTime.MinValue;
        }
    }
}
