using Engine.Hosting;

namespace Pexa.Servers;

/// <summary>All that the game needs to think that it is online, on this machine alone: a balancer and a meta server. In the game's process
/// or in one of its own.</summary>
public sealed class LocalServers : IDisposable
{
    public const int BalancerPort = 9932,
        MetaPort = 9933;

    /// <summary>Port 0 takes any that is free.</summary>
    public LocalServers(string folder, int metaPort = MetaPort, int balancerPort = BalancerPort)
    {
        Meta = new MetaServer(Path.Combine(folder, "meta.db"), metaPort);
        Balancer = new BalancerServer(Meta.Port, balancerPort);
    }

    public MetaServer Meta { get; }
    public BalancerServer Balancer { get; }

    /// <summary>Until the program is told to end.</summary>
    public static void Run(string folder)
    {
        using var end = new ManualResetEventSlim();
        using var servers = new LocalServers(folder);
        Console.CancelKeyPress += (_, e) =>
        {
            e.Cancel = true;
            end.Set();
        };
        Log.Info(
            $"The meta server listens on port {servers.Meta.Port}, the balancer answers at {servers.Balancer.Url}. Ctrl+C ends them."
        );
        end.Wait();
    }

    public void Dispose()
    {
        Balancer.Dispose();
        Meta.Dispose();
    }
}
