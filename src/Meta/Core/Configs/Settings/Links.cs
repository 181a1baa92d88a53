using System.Diagnostics.CodeAnalysis;

namespace Pexa.Meta.Configs.Settings;

/// <summary>Web addresses by key. Without its entry in the archive it finds none.</summary>
public abstract class LinkTable(Dictionary<string, string>? lookup)
{
    public bool TryGetValue(string key, [NotNullWhen(true)] out string? url)
    {
        url = lookup?.GetValueOrDefault(key);
        return url != null;
    }
}

/// <summary>By the name of a language.</summary>
public sealed class LeaveFeedbackLinks(Dictionary<string, string>? lookup) : LinkTable(lookup);

/// <summary>By the name of a platform.</summary>
public sealed class RateUsLinks(Dictionary<string, string>? lookup) : LinkTable(lookup);

/// <summary>By the name of a platform.</summary>
public sealed class StoreURLs(Dictionary<string, string>? lookup) : LinkTable(lookup);

public sealed record TermsOfUseSettings(string TermsOfUseUrl, string PolicyUrl);

/// <summary>The pages of the community.</summary>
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

/// <summary>The sign-in page of the maker's account, and its interface.</summary>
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
