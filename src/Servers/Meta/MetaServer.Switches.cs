using Google.Protobuf;
using Kestro.Networking.Proto;
using Pexa.Meta.Network;
using quibDTO;
using Empty = Google.Protobuf.WellKnownTypes.Empty;

namespace Pexa.Servers;

// What the people who run a server can do to it.
public sealed partial class MetaServer
{
    const long Endless = -1;

    UpdateVersion? _announcedVersion;

    /// <summary>Whether cheats are served.</summary>
    public bool IsTester { get; set; }

    /// <summary>Each request waits this long before it is read, as on a slow line.</summary>
    public TimeSpan Lag { get; set; }

    public bool IsUnderMaintenance { get; private set; }

    /// <summary>When the logs of all who log in were asked for, in milliseconds since 1970; none where nobody has.</summary>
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

    /// <summary>While it lasts, everybody is told so and turned away.</summary>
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

    /// <summary>Tells of a newer configuration: those who are online now, and those who log in later.</summary>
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

    /// <summary>Cuts a player's line without a word, as a bad network does.</summary>
    public void Drop(long playerId)
    {
        lock (Gate)
            SessionOf(playerId)?.Close();
    }

    /// <summary>Keeps a player out, for ever when no length is given.</summary>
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

    /// <summary>Shuts a player out of the support only.</summary>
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

    /// <summary>The ban that keeps a player out now, or null.</summary>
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
