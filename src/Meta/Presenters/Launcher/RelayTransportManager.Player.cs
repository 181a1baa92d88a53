/*
 * Joins a host's room with a code and waits there until the host starts the match. JoinHostGame
 * stores the callbacks and shows the panel, OnJoin signs in and exchanges the code for an
 * allocation, and OnBindPlayer creates the guest from it. From then on OnFrame passes the guest to
 * UpdatePlayer, which ends the wait by launching the match or by telling that the host has gone.
 * The session number shared with hosting tells OnJoin whether its answer is still wanted.
 */
using System.Net;
using Pexa.Common.Player;
using Pexa.Matchmaking;

namespace Pexa.Meta.Presenters.Launcher;

public sealed partial class RelayTransportManager
{
    Action<string, ushort> _launchClientGameCallback = null!;
    /// <summary>
    /// Called when the guest is created, so changes of name or hero made up to that moment still
    /// count.
    /// </summary>
    Func<PlayerInfo> _playerInfo = null!;
    RelayAllocation? _playerAllocation;
    RelayGuest? _guest;
    bool _isShownConnected;

    public InputField JoinCodeInput { get; set; } = null!;
    public LabelControl PlayerPlayerIdText { get; set; } = null!;
    public LabelControl PlayerAllocationIdText { get; set; } = null!;
    public LabelControl PlayerRegionText { get; set; } = null!;
    public LabelControl PlayerConnectedText { get; set; } = null!;
    public Button Join { get; set; } = null!;
    public Button Disconnect { get; set; } = null!;

    /// <summary>Shows the panel for guests, whose button joins a host.</summary>
    /// <param name="callback">Gets the address and the port of the match when the host starts it.</param>
    public void JoinHostGame(Func<PlayerInfo> playerInfo, Action<string, ushort> callback)
    {
        _playerInfo = playerInfo;
        _launchClientGameCallback = callback;
        PlayerPanel.Active = true;
        // Resets the labels and buttons. Through CloseDrivers it also closes a room that this game
        // hosts.
        OnDisconnect();
    }

    async Task OnJoin()
    {
        // Checked before OnDisconnect, so a blank code leaves a current connection alone.
        if (JoinCodeInput.Text.Trim() is not { Length: > 0 } code)
        {
            Log.Error("Please input a join code.");
            _news.Raise(LabelModel.Alias("launcher_no_code"));
            return;
        }

        OnDisconnect();
        var session = _session;
        try
        {
            await InitServices();
            Log.Info(
                "Player - Joining host allocation using join code. Upon success, I have 10 seconds to BIND to the Relay server that I've allocated."
            );
            var allocation = await _relay.JoinAllocation(code);
            if (session == _session)
                OnBindPlayer(allocation);
        }
        catch (RelayServiceException error)
        {
            if (session == _session)
                Report(error);
        }
    }

    void OnBindPlayer(RelayAllocation allocation)
    {
        // Thrown inside the try block of OnJoin, so an address that can't be parsed is reported
        // like an error of the relay.
        if (!IPAddress.TryParse(allocation.Address, out var address))
            throw new RelayServiceException("Player client failed to bind");

        Log.Info($"Player Allocation ID: {allocation.Id}");
        _playerAllocation = allocation;
        _guest = new RelayGuest(
            _network,
            new IPEndPoint(address, allocation.Port),
            new HostedPlayer(_player.PlayerId, _playerInfo())
        );
        Log.Info("Player client bound to Relay server");
        UpdatePlayerUI();
    }

    void UpdatePlayer(RelayGuest guest)
    {
        guest.Update();
        if (guest.MatchPort is { } port)
        {
            // Clears _guest, so that the next frame doesn't launch again. It leaves
            // _playerAllocation, whose address the callback needs; OnDisconnect would clear that
            // too.
            CloseDrivers();
            _launchClientGameCallback(_playerAllocation!.Address, port);
        }
        else if (guest.IsOver)
        {
            // Has to come before the message, because UpdatePlayerUI raises the default news and
            // would replace it.
            OnDisconnect();
            _news.Raise(LabelModel.Alias("launcher_host_gone"));
        }
        else if (guest.IsConnected != _isShownConnected)
            UpdatePlayerUI();
    }

    void OnDisconnect()
    {
        CloseDrivers();
        _playerAllocation = null;
        UpdatePlayerUI();
    }

    void UpdatePlayerUI()
    {
        _isShownConnected = _guest is { IsConnected: true };
        Show(PlayerPlayerIdText, _authentication.IsSignedIn ? _authentication.PlayerId : "Not signed in");
        Show(PlayerAllocationIdText, _playerAllocation == null ? "-" : $"{_playerAllocation.Id}"[..8]);
        Show(PlayerRegionText, _playerAllocation?.Region ?? "-");
        Show(PlayerConnectedText, $"{_isShownConnected}");
        Join.Interactable = _guest == null;
        Disconnect.Interactable = _guest != null;
        _news.Raise(_isShownConnected ? LabelModel.Alias("launcher_waiting_for_host") : LabelModel.Default);
    }
}
