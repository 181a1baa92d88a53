using System.Reactive.Disposables;
using Kestro.Networking;
using Kestro.Offline.Queue;
using Pexa.Meta.Configs;
using Pexa.Meta.Platform;

namespace Pexa.Meta.Operations;

/// <summary>Loads the player again if the server has sent a state without the latest offline changes. That happens when
/// the state and the changes are sent at the same time. The player is loaded after these changes have arrived, and not
/// during a match.</summary>
public sealed class PlayerCatchUp : IDisposable
{
    readonly IARPCExecutor _executor;
    readonly INetworkConnectionState _connection;
    readonly IDarkPocketState _darkPocket;
    readonly OfflineRequestQueue _queue;
    readonly IMediator _mediator;
    readonly IServerVariablesHolder _variables;
    readonly SerialDisposable _request = new();
    bool _isFetchNeeded;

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
        darkPocket.Exited += FetchIfNeeded;
    }

    public bool IsBehind(pexaDTO.Player player) => player.OfflineStateId < _queue.CurrentStateId;

    public void Fetch()
    {
        _isFetchNeeded = true;
        FetchIfNeeded();
    }

    public void Dispose()
    {
        _darkPocket.Exited -= FetchIfNeeded;
        _request.Dispose();
    }

    void FetchIfNeeded()
    {
        if (!_isFetchNeeded || _darkPocket.IsInside)
            return;
        _isFetchNeeded = false;

        // Without a connection there is nothing to do, because the next login loads the player anyway.
        if (!_connection.IsNetworkEstablished())
            return;
        _request.Disposable = _executor
            .Execute<pexaDTO.ExtendedPlayer>(MSP.Request.GET_PLAYER, new pexaDTO.GetPlayerRequest())
            .Subscribe(answer => Apply(answer.PrimaryPlayer));
    }

    void Apply(pexaDTO.Player player)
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
