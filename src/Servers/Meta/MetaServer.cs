using System.Net;
using System.Net.Sockets;
using Engine.Hosting;

namespace Pexa.Servers;

/// <summary>A meta server for the players of this machine. It speaks the real protocol, on the loopback address only,
/// and keeps its players in a database file. Any thread may use its public members.</summary>
public sealed partial class MetaServer : IDisposable
{
    const int MaxSessions = 64;

    readonly TcpListener _listener;
    readonly List<MetaSession> _sessions = [];
    readonly Matchmaker _matchmaker;
    LatencyEcho? _echo;
    int _lastSession;
    volatile bool _isDisposed;

    /// <summary>Starts the server. Port 0 picks any free port.</summary>
    public MetaServer(string database, int port, MetaOptions? options = null)
    {
        Options = options ?? new MetaOptions();
        IsTester = Options.IsTester;
        Players = new PlayerStore(database);
        _listener = new TcpListener(IPAddress.Loopback, port);
        try
        {
            _listener.Start();
            Pages = new OutsidePages();
        }
        catch
        {
            _listener.Stop();
            Players.Dispose();
            throw;
        }
        Port = ((IPEndPoint)_listener.LocalEndpoint).Port;
        Journal = new EventJournal(Path.Combine(Path.GetDirectoryName(database) ?? "", "events.jsonl"));
        Rules = new Rules(Options.ReadScript);
        Timers = new ServerTimers(Clock, Gate);
        Teams = new Teams(this);
        Matches = new Matches(this);
        Matchmaker = _matchmaker = new Matchmaker(this);
        Payments = new PaymentPage(this);
        new Thread(Accept) { IsBackground = true, Name = "Meta server" }.Start();
    }

    public int Port { get; }
    public ServerClock Clock => Options.Clock;
    public OutsidePages Pages { get; }
    public AccountTokens Tokens { get; } = new();
    public Matches Matches { get; }

    /// <summary>What was restored when the server started with a damaged database; null if the database was
    /// sound.</summary>
    public RestoredPlayers? Restored => Players.Restored;

    /// <summary>Is raised, on any thread, when changes that players were shown already can't be saved because the disk is
    /// full. It is not raised again before there was room.</summary>
    public event Action? DiskFull;
    internal EventJournal Journal { get; }

    /// <summary>Lock that must be held to read or change anything that is internal to the server.</summary>
    internal Lock Gate { get; } = new();
    internal MetaOptions Options { get; }
    internal PlayerStore Players { get; }
    internal Rules Rules { get; }
    internal ServerTimers Timers { get; }
    internal Teams Teams { get; }
    internal PaymentPage Payments { get; }
    internal bool IsDisposed => _isDisposed;

    /// <summary>Finds matches for players and teams.</summary>
    internal IMatchmaker Matchmaker { get; set; }

    internal LatencyEcho Echo => _echo ??= new LatencyEcho();

    /// <summary>Is raised when a player's session has ended, or has changed to another player.</summary>
    internal event Action<long>? PlayerLeft;

    internal MetaSession? SessionOf(long playerId) => _sessions.Find(session => session.PlayerId == playerId);

    internal IEnumerable<long> OnlinePlayers => _sessions.Select(session => session.PlayerId).OfType<long>();

    void Accept()
    {
        while (!_isDisposed)
        {
            try
            {
                Admit(_listener.AcceptTcpClient());
            }
            catch (Exception error) when (error is SocketException or InvalidOperationException)
            {
                if (_isDisposed)
                    return;
                Log.Warning($"The meta server could not take a client: {error.Message}");
                Thread.Sleep(TimeSpan.FromSeconds(1));
            }
        }
    }

    void Admit(TcpClient client)
    {
        lock (Gate)
        {
            if (_isDisposed)
            {
                client.Close();
                return;
            }

            // Games say something every few seconds. So when the server is full, whoever has been silent for longest goes,
            // first of all those who haven't logged in.
            if (_sessions.Count >= MaxSessions)
            {
                var silent = _sessions.MinBy(session => (session.Login != null, session.LastHeard))!;
                silent.Close();
                Forget(silent);
            }
            var session = new MetaSession(this, client, ++_lastSession);
            _sessions.Add(session);
            session.Start();
        }
    }

    /// <summary>Closes older sessions of the same login or player, since each may have only one session at a
    /// time.</summary>
    internal void KickOthers(MetaSession newest)
    {
        bool IsRival(MetaSession session) =>
            Equals(session.Login, newest.Login) || (newest.PlayerId != null && session.PlayerId == newest.PlayerId);

        foreach (var session in _sessions.FindAll(session => session != newest && IsRival(session)))
            session.Kick(Kestro.Networking.Proto.KickReason.AnotherSessionLogin);
    }

    internal void Forget(MetaSession session)
    {
        lock (Gate)
        {
            if (_sessions.Remove(session) && session.PlayerId is { } playerId)
                NotePlayerLeft(playerId);
            if (_sessions.Count == 0 && !_isDisposed)
                Players.UpdateCopy();
        }
    }

    internal void NotePlayerLeft(long playerId)
    {
        if (!_isDisposed)
            PlayerLeft?.Invoke(playerId);
    }

    /// <summary>Pays for the matches that went on when the last server of these players was killed. It must not be
    /// called while another server may still run them.</summary>
    public void PayInterruptedMatches()
    {
        lock (Gate)
            MatchResults.PayInterrupted(this);
    }

    /// <summary>Ends all running matches as if their servers had crashed. The meta server goes on.</summary>
    public void CrashMatches() => _matchmaker.Crash();

    public void Dispose()
    {
        _matchmaker.Dispose();
        lock (Gate)
        {
            _isDisposed = true;
            _listener.Stop();
            _echo?.Dispose();
            Pages.Dispose();
            Timers.Dispose();
            foreach (var session in _sessions)
                session.Close();
            Rules.Dispose();
            Players.Dispose();
        }
    }
}
