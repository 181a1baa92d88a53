/*
 * Checks how several SharedServers agree on which of them runs the servers: the one whose Own is
 * set runs them, while the others have null there and stand by. Share builds each over the same
 * Sandbox folder, which is how players outlast a change of runner. OtherBalancer takes a port with
 * an answer that isn't this user's, which pushes the programs to another port.
 */
using System.Net;
using Pexa.Servers;

namespace Kestro.Tests;

public sealed class SharedServersTests : IDisposable
{
    readonly Sandbox _box = new();

    public void Dispose() => _box.Dispose();

    [Fact]
    public void When_the_first_program_ends_one_of_the_others_runs_the_servers_with_the_same_players()
    {
        var port = BalancerServer.FreePort();
        using var first = Share(port);
        // These must be built after the first, which then already runs the servers and leaves them
        // without their own.
        SharedServers[] others = [Share(port), Share(port)];
        Assert.All(others, other => Assert.Null(other.Own));
        long id;
        using (var player = new BareClient(first.Own!.Meta))
            id = player.Create().Id;

        first.Dispose();
        // The takeover isn't finished when Dispose returns, so the test waits for it; Single below
        // then fails if more than one has taken over.
        _box.Until(() => others.Any(other => other.Own != null));

        using (var back = new BareClient(others.Single(other => other.Own != null).Own!.Meta))
            Assert.Equal(id, back.GetPlayer().PlayerId);
        Assert.Equal(PortHolder.OwnBalancer, BalancerServer.HolderOf(port));
        foreach (var other in others)
            other.Dispose();
    }

    [Fact]
    public void Where_a_stranger_holds_the_port_the_programs_of_a_user_share_another()
    {
        using var stranger = new OtherBalancer();
        using var first = Share(stranger.Port);
        using var second = Share(stranger.Port);

        Assert.NotNull(first.Own);
        Assert.Null(second.Own);
        Assert.Equal(first.Port, second.Port);
        Assert.NotEqual(stranger.Port, first.Port);
    }

    /// <summary>
    /// The port passed to the factory can differ from the one asked for, as happens when a stranger
    /// holds that one.
    /// </summary>
    SharedServers Share(int port) => new(port, free => new LocalServers(_box.Folder, balancerPort: free));

    /// <summary>Balancer that doesn't belong to this user.</summary>
    sealed class OtherBalancer : IDisposable
    {
        readonly HttpListener _listener = new();

        public OtherBalancer()
        {
            _listener.Prefixes.Add($"{BalancerServer.AddressOf(Port)}/");
            _listener.Start();
            // The loop runs on unawaited beside the test. Closing the listener makes the pending
            // GetContextAsync throw, which ends it.
            _ = Answer();
        }

        /// <summary>
        /// Property initializers run before the constructor's body, so the port is known when the
        /// prefix is added.
        /// </summary>
        public int Port { get; } = BalancerServer.FreePort();

        public void Dispose() => _listener.Close();

        async Task Answer()
        {
            try
            {
                while (true)
                {
                    var context = await _listener.GetContextAsync();
                    context.Response.Close("""{ "load": 0 }"""u8.ToArray(), willBlock: true);
                }
            }
            catch (Exception error) when (error is HttpListenerException or ObjectDisposedException)
            {
                // The test is over.
            }
        }
    }
}
