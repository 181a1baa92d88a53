/*
 * Collects the machine's IPv4 addresses from two sources, the network adapters and the DNS entry
 * of the host name. Both searches run through Collect, which filters, formats and handles errors,
 * so a failure of one still leaves the results of the other. GetAllLocalIPs joins them, drops
 * duplicates and appends the port.
 */
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace Kestro.Networking;

/// <summary>Finds the IP addresses of this machine. Errors are reported, and the addresses found until then are
/// returned.</summary>
public static class NetworkUtils
{
    /// <summary>Returns all local addresses with the port of the client.</summary>
    public static IEnumerable<string> GetAllLocalIPs(UdpClient client, Action<string>? logError)
    {
        // The client must already be bound, since LocalEndPoint is null before that. An exception
        // here reaches the caller, not logError.
        var port = ((IPEndPoint)client.Client.LocalEndPoint!).Port;
        return GetValidLocalIPAdresses(logError)
            .Concat(GetLocalIPAddress(logError))
            .Distinct()
            .Select(address => $"{address}:{port}");
    }

    public static List<string> GetValidLocalIPAdresses(Action<string>? logError) =>
        Collect(
            "GetValidLocalIPAdresses",
            logError,
            () =>
                NetworkInterface
                    .GetAllNetworkInterfaces()
                    .SelectMany(adapter => adapter.GetIPProperties().UnicastAddresses)
                    .Select(entry => entry.Address)
                    .Where(address => !IPAddress.IsLoopback(address))
        );

    /// <summary>
    /// Loopback addresses are not filtered out here, unlike in the adapter search.
    /// </summary>
    public static List<string> GetLocalIPAddress(Action<string>? logError) =>
        Collect("GetLocalIPAddress", logError, () => Dns.GetHostAddresses(Dns.GetHostName()));

    /// <summary>
    /// The search comes as a delegate so that it runs inside the try, including the parts LINQ
    /// delays until the loop.
    /// </summary>
    static List<string> Collect(string name, Action<string>? logError, Func<IEnumerable<IPAddress>> find)
    {
        var found = new List<string>();
        try
        {
            foreach (var address in find())
                if (address.AddressFamily == AddressFamily.InterNetwork)
                    found.Add(address.ToString());
        }
        catch (Exception error)
        {
            logError?.Invoke($"{name}() error: {error.Message}");
        }
        return found;
    }
}
