using System.Reactive.Disposables;
using Kestro.Networking;
using Kestro.Offline.Queue;
using Pexa.Meta.Configs;
using Pexa.Meta.Platform;

namespace Pexa.Meta.Operations;

/// <summary>A player that the server pushes can cross offline changes on their way to it, and then lacks them. This
/// fetches him again behind those changes, as soon as no match is played.</summary>
public sealed class PlayerCatchUp : IDisposable
{
    readonly IARPCExecutor _executor;
    readonly INetworkConnectionState _connection;
    readonly IDarkPocketState _darkPocket;
    readonly OfflineRequestQueue _queue;
    readonly IMediator _mediator;
    readonly IServerVariablesHolder _variables;
    readonly SerialDisposable _request = new();
    bool _isDue;

    public PlayerCatchUp(
        IARPCExecutor executor,
        INetworkConnectionState connection,
        IDarkPocketState darkPocket,
        OfflineRequestQueue queue,
        IMediator mediator,
        IServerVariablesHolder variables
    )
    {
        _executor = executor;
        _connection = connection;
        _darkPocket = darkPocket;
        _queue = queue;
        _mediator = mediator;
        _variables = variables;
        darkPocket.Exited += FetchIfDue;
    }

    public bool IsBehind(pexaDTO.Player player) => player.OfflineStateId < _queue.CurrentStateId;

    public void Fetch()
    {
        _isDue = true;
        FetchIfDue();
    }

    public void Dispose()
    {
        _darkPocket.Exited -= FetchIfDue;
        _request.Dispose();
    }

    void FetchIfDue()
    {
        if (!_isDue || _darkPocket.IsInside)
            return;
        _isDue = false;

        // Without a connection, the next login brings him.
        if (!_connection.IsNetworkEstablished())
            return;
        _request.Disposable = _executor
            .Execute<pexaDTO.ExtendedPlayer>(MSP.Request.GET_PLAYER, new pexaDTO.GetPlayerRequest())
            .Subscribe(answer => Take(answer.PrimaryPlayer));
    }

    void Take(pexaDTO.Player player)
    {
        if (IsBehind(player))
        {
            Fetch();
            return;
        }
        _mediator.Dispatch(new StateCommand.UpdatePlayer(player));
        _variables.Update(player.Vars);
    }
}
