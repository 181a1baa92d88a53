using System.Net;
using Engine.Reactive;
using Pexa.Common.Messages;
using Pexa.Utils.Logging;

namespace Pexa.Client.Bootstrap;

/// <summary>Owns the world of one match, and gives it its frames.</summary>
public sealed class PexaClientBootstrap(
    GameHost host,
    ClientServices services,
    SceneStage? scene,
    ClientGameLaunchOptions options
) : IDisposable
{
    /// <summary>The client world, or the local one of a solo match; null before the start and after the end.</summary>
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

    /// <summary>The world has no more frames, since its scene may go with this call. It is disposed at the start of the next frame,
    /// which ends its connection, and then <see cref="DisposeCoreWorldMessage"/> follows.</summary>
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
