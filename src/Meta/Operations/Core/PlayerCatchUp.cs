using System.Reactive.Disposables;
using Kestro.ConfigVersioning;
using Kestro.Logs;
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
    readonly IReadOnlyStateContainer<Player> _state;
    readonly IUnacceptedRequestStorage _unaccepted;
    readonly IAppSettings<ConfigVersion> _version;
    readonly DeviceInfoLogger _deviceInfo;
    readonly SerialDisposable _request = new();
    bool _isFetchNeeded;

    public PlayerCatchUp(
        IARPCExecutor executor,
        INetworkConnectionState connection,
        IDarkPocketState darkPocket,
        OfflineRequestQueue queue,
        IMediator mediator,
        IServerVariablesHolder variables,
        IReadOnlyStateContainer<Player> state,
        IUnacceptedRequestStorage unaccepted,
        IAppSettings<ConfigVersion> version,
        DeviceInfoLogger deviceInfo
    )
    {
        _executor = executor;
        _connection = connection;
        _darkPocket = darkPocket;
        _queue = queue;
        _mediator = mediator;
        _variables = variables;
        _state = state;
        _unaccepted = unaccepted;
        _version = version;
        _deviceInfo = deviceInfo;
        darkPocket.Exited += FetchIfNeeded;
    }

    public bool IsBehind(pexaDTO.Player player) => player.OfflineStateId < _queue.CurrentStateId;

    /// <summary>Returns the orders of a player from the server that this client hasn't seen yet. An order that was
    /// accepted here is still pending in a player who is behind.</summary>
    public IReadOnlyList<quibDTO.Order> NewOrders(pexaDTO.Player player)
    {
        var accept = MSP.Request.ACCEPT_PENDING_ORDER.Name;
        var accepted = _unaccepted
            .UnacceptedRequest.Where(request => request.Cmd.Equals(accept, StringComparison.OrdinalIgnoreCase))
            .Select(request => quibDTO.AcceptOrderRequest.Parser.ParseFrom(request.Binary).Id);
        var known = _state.State.GetUnacceptedOrders().Select(order => order.Id).Concat(accepted).ToHashSet();
        return [.. player.PendingOrders.Orders.Where(order => !known.Contains(order.Id))];
    }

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

        // The executor sends the waiting changes first, so none have to be part of this request.
        var request = new pexaDTO.GetPlayerRequest
        {
            Version = _version.Settings.Full,
            OfflineRequestBatch = new(),
            DeviceInfo = _deviceInfo.GetLogData().ToString(),
        };
        _request.Disposable = _executor
            .Execute<pexaDTO.ExtendedPlayer>(MSP.Request.GET_PLAYER, request)
            .Subscribe(answer => Apply(answer.PrimaryPlayer));
    }

    void Apply(pexaDTO.Player player)
    {
        // Without waiting changes this is the latest player: the ids of refused changes are never reached.
        if (IsBehind(player) && _queue.Size() > 0)
        {
            Fetch();
            return;
        }
        _mediator.Dispatch(new StateCommand.UpdatePlayer(player));
        _variables.Update(player.Vars);
    }
}
