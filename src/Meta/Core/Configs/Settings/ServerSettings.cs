namespace Pexa.Meta.Configs.Settings;

/// <summary>The servers that the game knows, by name, and which of them it uses.</summary>
public sealed class ServerSettings
{
    public string Balancer { get; set; } = "";
    public Dictionary<string, string> Servers { get; set; } = [];
    public string ServerURL => Servers[Balancer];
    public string BalancerURL => $"{ServerURL}/balance";
}
