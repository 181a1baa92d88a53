namespace Pexa.Matchmaking;

/// <summary>The environments of the hosted services, for tools that know an environment's name and need its
/// id.</summary>
public sealed class EngineServicesSettings
{
    public List<Environment> Environments { get; set; } = [];

    public sealed class Environment
    {
        public string Name { get; set; } = "";
        public string Id { get; set; } = "";
        public List<string> Fleets { get; set; } = [];
    }
}

/// <summary>Tells a hosted match server where it runs. The client doesn't use it.</summary>
public sealed class HostingEnvironmentConfig
{
    public string? ProjectId;
    public string? EnvironmentId;
    public string? EnvironmentName;
    public string? GameServerPrivateKeyFile;
    public string? GameServerPublicKeyFile;
}
