using System.Collections.Specialized;

namespace Kestro.WebRequest;

public static class UrlExtensions
{
    /// <summary>With the question mark.</summary>
    public static string ToQueryString(this NameValueCollection collection) => $"?{Pairs(collection)}";

    /// <summary>Behind the query that the address has, if any.</summary>
    public static string AddUrlParameters(this string url, NameValueCollection collection) =>
        $"{url}{(url.Contains('?') ? '&' : '?')}{Pairs(collection)}";

    public static string AddUrlParameter(this string url, string key, string value) =>
        url.AddUrlParameters(new() { [key] = value });

    static string Pairs(NameValueCollection collection) =>
        string.Join(
            '&',
            collection.AllKeys.SelectMany(
                key => collection.GetValues(key) ?? [],
                (key, value) => $"{Uri.EscapeDataString(key ?? "")}={Uri.EscapeDataString(value)}"
            )
        );
}
