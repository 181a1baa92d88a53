using System.Net.NetworkInformation;
using System.Text;
using Engine.Rendering;
using Newtonsoft.Json;

namespace Kestro.WebRequest;

public partial class KestroWebRequest
{
    public byte[] Bytes => (WebHandler as KestroWebHandlerRequest)?.Bytes ?? [];
    public string Text => Encoding.UTF8.GetString(Bytes);

    /// <inheritdoc cref="KestroWebHandlerRequest.GetTexture"/>
    public Texture? GetTexture(int width, int height) =>
        (WebHandler as KestroWebHandlerRequest)?.GetTexture(width, height);

    /// <summary>None for what can't be read.</summary>
    public T? GetJson<T>()
        where T : class
    {
        try
        {
            return JsonConvert.DeserializeObject<T>(Text);
        }
        catch (Exception error)
        {
            KestroNetworkLog.Instance.LogError($"QuorlWeb - Error Parse JSON ({error.Message})");
            return null;
        }
    }

    public IEnumerable<KeyValuePair<string, string>> GetResponseHeaders() => WebRequest?.GetResponseHeaders() ?? [];

    public string? GetResponseHeader(string name) => WebRequest?.GetResponseHeader(name);

    public void PrintResponseHeaders() =>
        Log.Info(string.Join('\n', GetResponseHeaders().Select(header => $"{header.Key} : {header.Value}")));

    /// <summary>-1 when the server hasn't said.</summary>
    public long GetHeaderContentLength()
    {
        if (GetResponseHeader("Content-Length") is not { } text)
        {
            KestroNetworkLog.Instance.Log("Couldn't get Content-Length header");
            return -1;
        }
        return Number(text, "Content-Length", text);
    }

    /// <summary>Where the part that came begins: 100 of "bytes 100-199/200". -1 for no part.</summary>
    public long GetHeaderContentRange() =>
        GetResponseHeader("Content-Range") is not { } text
            ? -1
            : Number(
                text.Split(' ') is [_, var range] && range.Split('-') is [var start, _] ? start : "",
                "Content-Range",
                text
            );

    static long Number(string number, string header, string text)
    {
        if (long.TryParse(number, NumberStyles.Integer, CultureInfo.InvariantCulture, out var value))
            return value;
        KestroNetworkLog.Instance.Log($"Couldn't parse {header} \"{text}\"");
        return -1;
    }

    public JObject GetWebDownloadStats(string typeName) =>
        new()
        {
            ["type"] = typeName,
            ["success"] = IsSuccessful,
            ["url"] = Url,
            ["error"] = Error,
            ["downloaded_bytes"] = WebRequest?.DownloadedBytes ?? 0,
            ["downloaded_time"] = elapsedTime,
            ["network_type"] = NetworkType(),
        };

    /// <summary>A cable counts as "wifi"; "mobile" is a machine that has nothing but a carrier's network.</summary>
    static string NetworkType()
    {
        if (!NetworkInterface.GetIsNetworkAvailable())
            return "unknown";
        var types = NetworkInterface
            .GetAllNetworkInterfaces()
            .Where(one => one.OperationalStatus == OperationalStatus.Up)
            .Select(one => one.NetworkInterfaceType)
            .Where(type => type != NetworkInterfaceType.Loopback);
        return types.All(type => type is NetworkInterfaceType.Wwanpp or NetworkInterfaceType.Wwanpp2)
            ? "mobile"
            : "wifi";
    }
}
