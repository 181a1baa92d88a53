using System.Diagnostics.CodeAnalysis;

namespace Pexa.Meta.Configs.Settings;

/// <summary>Web addresses by key. If the table is missing in the archive, it contains no address.</summary>
public abstract class LinkTable(Dictionary<string, string>? lookup)
{
    public bool TryGetValue(string key, [NotNullWhen(true)] out string? url)
    {
        url = lookup?.GetValueOrDefault(key);
        return url != null;
    }
}

/// <summary>The addresses of feedback forms, by the name of a language.</summary>
public sealed class LeaveFeedbackLinks(Dictionary<string, string>? lookup) : LinkTable(lookup);

/// <summary>The addresses at which players rate the game, by the name of a platform.</summary>
public sealed class RateUsLinks(Dictionary<string, string>? lookup) : LinkTable(lookup);

/// <summary>The addresses of the game in the stores, by the name of a platform.</summary>
public sealed class StoreURLs(Dictionary<string, string>? lookup) : LinkTable(lookup);

public sealed record TermsOfUseSettings(string TermsOfUseUrl, string PolicyUrl)
{
    /// <summary>The addresses that the game ships with. They stand for texts of its own.</summary>
    public const string OwnTerms = "/terms",
        OwnPolicy = "/privacy";
}

/// <summary>The addresses of the game's community pages.</summary>
public sealed record UrlSettings(
    string? Discord,
    string? DiscordRu,
    string? YouTube,
    string? Telegram,
    string? Instagram,
    string? Twitter,
    string? VK,
    string? Tiktok,
    string? Twitch,
    string? Facebook
);

/// <summary>The addresses of the sign-in page and of the API of the maker's account service.</summary>
public sealed record QuorlIdSettings(
    string? QuorlIdUrl,
    string QuorlIdUrlProd,
    string? QuorlIdApiUrl,
    string QuorlIdApiUrlProd
)
{
    public string Url => QuorlIdUrlProd;
    public string ApiUrl => QuorlIdApiUrlProd;
}
