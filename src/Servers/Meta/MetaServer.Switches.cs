using Google.Protobuf;
using Kestro.Networking.Proto;
using Pexa.Meta.Network;
using quibDTO;
using Empty = Google.Protobuf.WellKnownTypes.Empty;

namespace Pexa.Servers;

// What operators and tests can do to a running server.
public sealed partial class MetaServer
{
    const long Endless = -1;

    UpdateVersion? _announcedVersion;

    /// <summary>Whether cheats are served.</summary>
    public bool IsTester { get; set; }

    /// <summary>Delay before each request is read, to simulate a slow connection.</summary>
    public TimeSpan Lag { get; set; }

    public bool IsUnderMaintenance { get; private set; }

    /// <summary>When the logs of everybody who logs in were requested, in milliseconds since 1970; null if they
    /// weren't.</summary>
    public long? LogsWantedSince { get; set; }

    /// <summary>The players who are logged in.</summary>
    public IReadOnlyList<long> Online
    {
        get
        {
            lock (Gate)
                return [.. OnlinePlayers];
        }
    }

    /// <summary>Starts or ends maintenance. During maintenance everybody is disconnected, and told why.</summary>
    public void SetMaintenance(bool isOn)
    {
        lock (Gate)
        {
            IsUnderMaintenance = isOn;
            if (isOn)
                foreach (var session in _sessions.FindAll(session => session.Login != null))
                    session.End(MSP.Event.SERVER_UNDER_MAINTENANCE, new Empty());
        }
    }

    /// <summary>Announces a newer configuration to all who are online, and to those who log in later.</summary>
    public void AnnounceVersion(string current, string minimal)
    {
        lock (Gate)
        {
            _announcedVersion = new UpdateVersion { Current = current, Minimal = minimal };
            foreach (var session in _sessions.FindAll(session => session.Login != null))
                TellVersion(session);
        }
    }

    public void Kick(long playerId, KickReason reason = KickReason.AnotherSessionLogin)
    {
        lock (Gate)
            SessionOf(playerId)?.Kick(reason);
    }

    /// <summary>Cuts a player's connection without a message, as a bad network does.</summary>
    public void Drop(long playerId)
    {
        lock (Gate)
            SessionOf(playerId)?.Close();
    }

    /// <summary>Keeps a player from logging in, for ever if no length is given.</summary>
    public void Ban(long playerId, string reason, TimeSpan? length = null) =>
        Change(
            playerId,
            call =>
            {
                AddBan(call, BanType.Login, reason, length);
                if (LoginBanOf(call.Player) is { } ban)
                    AfterSave(() => SessionOf(playerId)?.End(MSP.Event.BAN_EVENT, ban));
            }
        );

    /// <summary>Keeps a player from writing to the support; they can still play.</summary>
    public void SoftBan(long playerId, string reason, TimeSpan? length = null) =>
        Change(
            playerId,
            call =>
            {
                AddBan(call, BanType.Support, reason, length);
                Push(playerId, MSP.Event.SOFT_BAN_EVENT, call.Player.BanRecords);
            }
        );

    public void Pardon(long playerId) =>
        Change(
            playerId,
            call =>
            {
                call.Player.BanRecords.Records.Clear();
                Push(playerId, MSP.Event.SOFT_BAN_EVENT, call.Player.BanRecords);
            }
        );

    internal void TellVersion(MetaSession session)
    {
        if (_announcedVersion != null)
            session.Push(MSP.Event.UPDATE_VERSION_EVENT, _announcedVersion.ToByteString());
    }

    /// <summary>Returns the ban that keeps a player from logging in now; null if there is none.</summary>
    internal BanEventData? LoginBanOf(pexaDTO.Player player)
    {
        var now = Clock.Now;
        var ban = player.BanRecords?.Records.FirstOrDefault(ban =>
            ban.Type == BanType.Login && !(ban.EndTime?.Value <= now)
        );
        if (ban == null)
            return null;
        return new BanEventData
        {
            Type = ban.Type,
            Reason = ban.Reason,
            MillisLeft = ban.EndTime?.Value - now ?? Endless,
        };
    }

    static void AddBan(MetaCall call, BanType type, string reason, TimeSpan? length)
    {
        var records = call.Player.BanRecords.Records;
        records.RemoveAll(ban => ban.Type == type);
        records.Add(
            new BanRecord
            {
                Type = type,
                Reason = reason,
                EndTime = Stamp.At(call.Now + (long?)length?.TotalMilliseconds),
            }
        );
    }
}
