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

    /// <summary>Parses the body as JSON; returns null if that fails.</summary>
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

    /// <summary>Returns the length of the content, or -1 if the server hasn't sent it.</summary>
    public long GetHeaderContentLength()
    {
        if (GetResponseHeader("Content-Length") is not { } text)
        {
            KestroNetworkLog.Instance.Log("Couldn't get Content-Length header");
            return -1;
        }
        return Number(text, "Content-Length", text);
    }

    /// <summary>Returns the start of the received part: 100 for "bytes 100-199/200". Returns -1 if the answer isn't
    /// partial.</summary>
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

    /// <summary>Returns the type of the network. Cable connections count as "wifi"; "mobile" means that there is only a
    /// mobile network.</summary>
    static string NetworkType()
    {
        if (!NetworkInterface.GetIsNetworkAvailable())
            return "unknown";
        var types = NetworkInterface
            .GetAllNetworkInterfaces()
            .Where(adapter => adapter.OperationalStatus == OperationalStatus.Up)
            .Select(adapter => adapter.NetworkInterfaceType)
            .Where(type => type != NetworkInterfaceType.Loopback);
        return types.All(type => type is NetworkInterfaceType.Wwanpp or NetworkInterfaceType.Wwanpp2)
            ? "mobile"
            : "wifi";
    }
}
