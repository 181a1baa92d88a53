/*
 * Start builds the bootstrap that creates the world and adds it to the host; Dispose hands the end
 * to that bootstrap, which keeps the world until the next frame.
 */
using Engine.Reactive;
using Pexa.Common.Messages;

namespace Pexa.Client.Bootstrap;

/// <summary>A running match client.</summary>
public sealed class ClientGameInstance : IDisposable
{
    PexaClientBootstrap? _bootstrap;
    bool _isDisposed;

    /// <summary>The world of the match; null before <see cref="StartClientGameMessage"/> and after
    /// <see cref="DisposeCoreWorldMessage"/>.</summary>
    public World? World => _bootstrap?.ClientWorld;

    public void Start(ClientGameLaunchOptions options, ClientServices services, SceneStage scene)
    {
        Log.Info("ClientGameInstance start...");
        _bootstrap = new PexaClientBootstrap(GameHost.Current!, services, scene, options);
        _bootstrap.Initialize();
        if (options.SinglePlayer)
            _bootstrap.StartSingleBattle();
        // Published last, so that receivers find the world, and in a solo match also its level
        // options and player.
        MessageBroker.Default.Publish(new StartClientGameMessage());
    }

    public void Dispose()
    {
        // The bootstrap keeps its world until the next frame, so a second call before then would
        // queue the disposal and its message again.
        if (_isDisposed)
            return;

        Log.Info("ClientGameInstance is disposing...");
        _isDisposed = true;
        _bootstrap?.Dispose();
        Log.Info("ClientGameInstance is disposed");
    }
}
