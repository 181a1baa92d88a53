/*
 * Tests the address family first and then the leading part of the address, so an address of the
 * other family gives false instead of being misread. Loopback addresses don't count as private.
 */
using System.Net;
using System.Net.Sockets;

namespace Kestro.Networking;

/// <summary>Recognises IP addresses of private networks.</summary>
public static class NetworkExtensions
{
    public static bool IsPrivate(this IPAddress address) => address.IsPrivateIPv4() || address.IsPrivateIPv6();

    /// <summary>
    /// Bytes are compared from the left: after 172, a second byte of 16 or 31 matches, but 15 or 32
    /// doesn't.
    /// </summary>
    public static bool IsPrivateIPv4(this IPAddress address) =>
        address.AddressFamily == AddressFamily.InterNetwork
        && address.GetAddressBytes() is [10, ..] or [172, >= 16 and <= 31, ..] or [192, 168, ..] or [169, 254, ..];

    /// <summary>Returns whether an address is private, judged by its first group.</summary>
    public static bool IsPrivateIPv6(this IPAddress address) =>
        address.AddressFamily == AddressFamily.InterNetworkV6
        && address.ToString().Split(':', StringSplitOptions.RemoveEmptyEntries) is [{ Length: >= 2 } group, ..]
        && (address.IsIPv6SiteLocal || group is "fe80" or "100" || (group.Length == 4 && group[..2] is "fc" or "fd"));
}
