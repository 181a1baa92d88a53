/*
 * Hosts a match through the relay: signs in, offers the regions, opens a room with a join code,
 * and hands the waiting guests to the launch callback. StartHostGame leads to OpenRoom, which runs
 * again whenever another region is picked, and OnFrame calls UpdateHost for as long as _host is
 * set. CloseDrivers raises _session, so a method that awaits keeps the number it started with and
 * drops its result if the number has changed meanwhile. CloseRoom clears _host and _hostAllocation
 * together.
 */
using Pexa.Client.Bootstrap;
using Pexa.Matchmaking;

namespace Pexa.Meta.Presenters.Launcher;

public sealed partial class RelayTransportManager
{
    const string AutoSelectRegionName = "auto-select (QoS)";

    Func<string, IWaitingGuests, Task> _launchHostGameCallback = null!;
    RelayAllocation? _hostAllocation;
    RelayHost? _host;
    string _joinCode = "n/a";
    /// <summary>
    /// Guest count last written to the label. ShowRoom sets it to -1, which no real count equals,
    /// so that the next UpdateHost writes the label even for 0 guests.
    /// </summary>
    int _shownGuests;

    public Picker RegionsDropdown { get; set; } = null!;
    public LabelControl HostPlayerIdText { get; set; } = null!;
    public LabelControl HostAllocationIdText { get; set; } = null!;
    public LabelControl JoinCodeText { get; set; } = null!;
    public LabelControl HostConnectedPlayersText { get; set; } = null!;
    public Button StartMatch { get; set; } = null!;
    public Button DisconnectPlayers { get; set; } = null!;

    /// <param name="callback">Starts the match. It gets the join code, and the guests who wait for the match.</param>
    public async Task StartHostGame(Func<string, IWaitingGuests, Task> callback)
    {
        _launchHostGameCallback = callback;
        var session = _session;
        try
        {
            await InitServices();
            Log.Info("Host - Getting regions.");
            var regions = await _relay.ListRegions();
            Log.Info(string.Join('\n', regions.Select(region => $"{region.Id}: {region.Description}")));
            if (session != _session)
                return;

            HostPanel.Active = true;
            // The automatic choice has to stay first, since OpenRoom recognises it by index 0 and
            // passes null as the region.
            RegionsDropdown.SetOptions([AutoSelectRegionName, .. regions.Select(region => region.Id)]);
            Show(HostPlayerIdText, _authentication.PlayerId);
            // OpenRoom raises the session number and handles its own relay errors, so the catch
            // below serves the sign-in and the list of regions.
            await OpenRoom();
        }
        catch (RelayServiceException error) when (session == _session)
        {
            GiveUp(error);
        }
    }

    /// <summary>Opens a room in the selected region, and closes the previous room.</summary>
    async Task OpenRoom()
    {
        // Has to come before the session is read, because it raises the number. From session 4 it
        // goes to 5, which is kept; if the tester picks another region during an await, _session
        // becomes 6 and this call's result is dropped.
        CloseDrivers();
        var session = _session;
        var region = RegionsDropdown.Index == 0 ? null : RegionsDropdown.Text;
        Show(JoinCodeText, "...");
        StartMatch.Interactable = false;
        try
        {
            Log.Info(
                "Host - Creating an allocation. Upon success, I have 10 seconds to BIND to the Relay server that I've allocated."
            );
            Log.Info($"The chosen region is: {region ?? AutoSelectRegionName}");
            var allocation = await _relay.CreateAllocation(region);
            Log.Info(
                "Host - Getting a join code for my allocation. I would share that join code with the other players so they can join my session."
            );
            var code = await _relay.GetJoinCode(allocation.Id);
            if (session != _session)
                return;

            Log.Info($"Host - Got join code: {code}");
            // Stored before the bind is awaited, so that a stop during the bind finds the
            // allocation in CloseRoom and releases it.
            _hostAllocation = allocation;
            _host = new RelayHost(_network, _player.PlayerId);
            await _relay.Bind(allocation.Id, _host.Port);
            if (session == _session)
                ShowRoom(allocation, code);
        }
        catch (RelayServiceException error)
        {
            if (session == _session)
                GiveUp(error);
        }
    }

    void ShowRoom(RelayAllocation allocation, string code)
    {
        Log.Info($"Host client bound to Relay server: local={_host!.Port}, region: {allocation.Region}");
        _ui.Devices.Clipboard.Text = _joinCode = code;
        _shownGuests = -1;
        Show(JoinCodeText, code);
        Show(HostAllocationIdText, $"{allocation.Id}"[..8]);
        StartMatch.Interactable = true;
        _news.Raise(LabelModel.Alias("launcher_code_copied"));
    }

    void GiveUp(RelayServiceException error)
    {
        // Comes first, so that the panels are hidden and the session is over before the listeners
        // of News and Failed hear of the error.
        Stop();
        Report(error);
        _failed.Raise(Unit.Default);
    }

    void UpdateHost(RelayHost host)
    {
        host.Update();
        // The assignment inside the text updates the field and the label in one step, so the label
        // is bound again only when the count changes.
        if (_shownGuests != host.Count)
            Show(HostConnectedPlayersText, $"{_shownGuests = host.Count}");
    }

    async Task LaunchHostGame()
    {
        if (_host is not { IsClosed: false } host)
            return;

        // Closed before the callback is awaited, so that a second click during the launch ends at
        // the check above. Afterwards the room opens again if LaunchOptions is null by then.
        host.IsClosed = true;
        await _launchHostGameCallback(_joinCode, host);
        host.IsClosed = ClientEntryPoint.LaunchOptions != null;
    }

    void OnDisconnectPlayers()
    {
        if (_host is { Count: > 0 })
        {
            _host.DisconnectAll();
            return;
        }

        Log.Error("No players connected to disconnect.");
        _news.Raise(LabelModel.Alias("launcher_nobody_here"));
    }

    /// <summary>
    /// Can be called repeatedly, since both fields are cleared. The release isn't awaited, so
    /// callers such as OnDestroyed don't wait for the relay.
    /// </summary>
    void CloseRoom()
    {
        _host?.Dispose();
        _host = null;
        if (_hostAllocation != null)
            Release(_hostAllocation).Forget();
        _hostAllocation = null;
    }

    async Task Release(RelayAllocation allocation)
    {
        try
        {
            await _relay.Release(allocation.Id);
        }
        catch (RelayServiceException error)
        {
            // Only logged, because the room is already closed on this side and the tester may be
            // in another session by now.
            Log.Warning($"The join code stays in the relay's table: {error.Message}");
        }
    }
}
