namespace Pexa.Meta.Configs.Settings;

/// <summary>The servers that the game knows, by name, and the name of the one that it uses.</summary>
public sealed class ServerSettings
{
    public string Balancer { get; set; } = "";
    public Dictionary<string, string> Servers { get; set; } = [];
    public string ServerURL => Servers[Balancer];
    public string BalancerURL => $"{ServerURL}/balance";

    /// <summary>Returns the full address of a page. An address that begins with a slash belongs to the chosen
    /// server.</summary>
    public string Resolve(string address) => address.StartsWith('/') ? ServerURL + address : address;
}
