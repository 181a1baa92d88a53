using System.Net;
using System.Reactive.Linq;
using Engine.Reactive;
using Pexa.Common.Messages;
using Pexa.Common.Replication;

namespace Pexa.Client.Bootstrap;

/// <summary>Plays the match that <see cref="LaunchOptions"/> describes, from the first frame of its scene until a
/// <see cref="StopClientGameMessage"/> comes or the scene is closed.</summary>
public sealed class ClientEntryPoint : SceneBehaviour
{
    ClientServices? _services;

    /// <summary>Options of the next match. If they are null, the client connects to the server that the variable
    /// PEXA_MATCH_SERVER names, or else to this machine.</summary>
    public static ClientGameLaunchOptions? LaunchOptions { get; set; }

    public ClientGameInstance? Instance { get; private set; }

    public void SetDependency(ClientServices services) => _services = services;

    public static ClientGameLaunchOptions GetLaunchOptions() =>
        LaunchOptions
        ?? new ClientGameLaunchOptions
        {
            IPAddress =
                Environment.GetEnvironmentVariable(Product.Variable("MATCH_SERVER")) ?? IPAddress.Loopback.ToString(),
            Port = MatchProtocol.DefaultPort,
        };

    public void StopGame()
    {
        if (Instance == null)
            return;
        Instance.Dispose();
        Instance = null;
        LaunchOptions = null;
    }

    protected override void OnAwake() => Instance = new ClientGameInstance();

    protected override void OnStart()
    {
        if (Instance == null)
            return;

        var services =
            _services
            ?? throw new InvalidOperationException(
                $"{nameof(ClientEntryPoint)} was given no {nameof(ClientServices)}."
            );
        Instance.Start(GetLaunchOptions(), services, Stage);
        MessageBroker.Default.Receive<StopClientGameMessage>().Take(1).Subscribe(_ => StopGame()).EndWith(this);
    }

    protected override void OnDestroyed() => StopGame();
}
