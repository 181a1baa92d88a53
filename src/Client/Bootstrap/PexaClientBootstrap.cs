using System.Net;
using Engine.Reactive;
using Pexa.Common.Messages;
using Pexa.Utils.Logging;

namespace Pexa.Client.Bootstrap;

/// <summary>Creates the world of a match, adds it to the host's frames, and disposes it.</summary>
public sealed class PexaClientBootstrap(
    GameHost host,
    ClientServices services,
    SceneStage? scene,
    ClientGameLaunchOptions options
) : IDisposable
{
    /// <summary>World of the match, or the local world of a solo match; null before the start and after the
    /// end.</summary>
    public World? ClientWorld { get; private set; }

    public void Initialize()
    {
        var flow = new ClientFlowState
        {
            Endpoint = IPAddress.TryParse(options.IPAddress, out var address)
                ? new IPEndPoint(address, options.Port)
                : null,
            AutoConnect = options.AutoConnect,
            PlayerCredentials = options.PlayerCredentials,
        };
        if (options.SinglePlayer)
        {
            Log.Info("Try to create singlePlayer world...");
            ClientWorld = ClientWorlds.CreateLocalWorld(services, scene, flow);
        }
        else
            ClientWorld = ClientWorlds.CreateClientWorld(services, scene, flow);
        host.Add(ClientWorld);
    }

    public void StartSingleBattle()
    {
        Log.Info("StartSingleBattle...");
        ClientWorlds.StartSingleBattle(ClientWorld!, options.Level, options.PlayerInfo ?? new PlayerSetup());
    }

    /// <summary>Stops the world's frames at once, since its scene may be closed right after this call. At the start of
    /// the next frame the world is disposed, which ends its connection, and <see cref="DisposeCoreWorldMessage"/> is
    /// published.</summary>
    public void Dispose()
    {
        if (ClientWorld is not { } world)
            return;

        host.Remove(world);
        host.Disposed += world.Dispose;
        try
        {
            if (!world.IsDisposed)
                world.TrySystem<ClientFlowSystem>()?.Disconnect();
        }
        catch (Exception error)
        {
            world.Error(error.Message);
        }

        Log.Info("PexaClientBootstrap disconnecting...");
        host.MainThread.Post(() =>
        {
            host.Disposed -= world.Dispose;
            world.Dispose();
            ClientWorld = null;
            MessageBroker.Default.Publish(new DisposeCoreWorldMessage());
            Log.Info("PexaClientBootstrap is disposed");
        });
    }
}
