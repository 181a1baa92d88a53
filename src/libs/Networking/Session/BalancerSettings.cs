using Newtonsoft.Json;

namespace Kestro.Networking;

/// <summary>Answer of the balancer: the servers with their load, and the required configuration.</summary>
public sealed class BalancerSettings
{
    Dictionary<string, float>? _loads;

    /// <summary>Load of each server; the keys consist of an address, a colon and a port.</summary>
    public Dictionary<string, float>? load
    {
        get => _loads;
        set
        {
            _loads = value;
            balancerItems = [.. (value ?? []).Select(server => new BalancerItem(server.Key, server.Value))];
        }
    }

    public ServerMaintenance? maintenance { get; set; }
    public ConfigVersion? version { get; set; }
    public string? remoteConfig { get; set; }
    public string? worldName { get; set; }
    public string? logUrl { get; set; }
    public Localization? localization { get; set; }

    [JsonIgnore]
    public List<BalancerItem> balancerItems { get; private set; } = [];

    public List<BalancerItem> getBalancerItems() => balancerItems;

    /// <summary>Returns the server that was tried least often; of several, the one with the lowest load.</summary>
    public BalancerItem? getBalancerItem()
    {
        if (balancerItems.MinBy(item => (item.attempted, item.load)) is not { } item)
        {
            Log.Error("No balancers found");
            return null;
        }
        item.attempted++;
        return item;
    }

    public sealed class ServerMaintenance
    {
        public int remainingTime { get; set; }
    }

    public sealed class ConfigVersion
    {
        public string? currentVersion { get; set; }
        public string? url { get; set; }
        public ConfigPatchVersion[]? patches { get; set; }
    }

    public sealed class ConfigPatchVersion
    {
        public string? version { get; set; }
        public string? url { get; set; }
    }

    public sealed class Localization
    {
        public string? url { get; set; }
    }
}

public sealed class BalancerItem
{
    public BalancerItem(string ipAndPort, float load)
    {
        this.load = load;
        if (ipAndPort.Split(':') is [var ip, var port])
        {
            this.ip = ip;
            this.port = int.Parse(port, CultureInfo.InvariantCulture);
        }
        else
            Log.Error("Balancer Item doesn't have ip and port");
    }

    public string? ip { get; }
    public int port { get; }
    public float load { get; }

    /// <summary>Number of times that this server was returned.</summary>
    public int attempted { get; set; }

    public bool equal(BalancerItem other) => ip == other.ip && port == other.port;
}
