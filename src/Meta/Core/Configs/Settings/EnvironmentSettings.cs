namespace Pexa.Meta.Configs.Settings;

/// <summary>The environment and the fleets in which matches are hosted.</summary>
public sealed class EnvironmentSettings
{
    public const string FileName = "EnvironmentSettings.json";

    public string EnvironmentName { get; set; } = "";
    public string EnvironmentId { get; set; } = "";
    public List<string> Fleets { get; set; } = [];
}
