using System.Collections.Specialized;

namespace Kestro.WebRequest;

public static class UrlExtensions
{
    /// <summary>Returns the parameters as a query string with a question mark.</summary>
    public static string ToQueryString(this NameValueCollection collection) => $"?{Pairs(collection)}";

    /// <summary>Adds parameters to an address, which may already have some.</summary>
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
