namespace Pexa.Matchmaking;

/// <summary>The environments of the hosted services, for tools that know one by its name and need its id.</summary>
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

/// <summary>What a hosted match server is told of where it runs. The client has no use for it.</summary>
public sealed class HostingEnvironmentConfig
{
    public string? ProjectId;
    public string? EnvironmentId;
    public string? EnvironmentName;
    public string? GameServerPrivateKeyFile;
    public string? GameServerPublicKeyFile;
}
