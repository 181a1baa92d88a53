using Engine.Entities;

namespace Engine.Netcode;

/// <summary>The server's data about a client.</summary>
sealed class ClientLink(int link, string ticket, double now, CommandLog commands)
{
    readonly (NetworkTick Tick, Snapshot? Snapshot)[] sent = new (NetworkTick, Snapshot?)[Snapshot.Kept];

    /// <summary>The last ticks that the client has acknowledged, the newest first.</summary>
    readonly NetworkTick[] acknowledged = new NetworkTick[3];
    int sentCount;

    public int Link => link;

    /// <summary>The ticket of the invited player who has opened the connection; empty for anybody else.</summary>
    public string Ticket => ticket;
    public double OpenedAt { get; } = now;
    public CommandLog Commands => commands;
    public NetworkTick Acknowledged => acknowledged[0];

    /// <summary>The client's network id; 0 before the handshake.</summary>
    public int NetworkId;

    /// <summary>The entity of the connection; null before the handshake.</summary>
    public Entity Connection;

    /// <inheritdoc cref="NetworkServer.Admit"/>
    public bool IsAdmitted;
    public double HeardAt = now;

    /// <summary>True until <see cref="NetworkServer.EndLoading"/>, and again whenever the client leaves the
    /// level.</summary>
    public bool IsLoading = true;

    /// <summary>The level that the client has loaded; 0 for none.</summary>
    public int Level;

    /// <summary>Data of the client's newest report: the client's time, the time of arrival, the server's next tick at
    /// that moment, and how late the newest command was for that tick.</summary>
    public uint ReportStamp;
    public double ReportedAt;
    public NetworkTick ReportArrival;
    public int CommandAge;

    public Allowance Messages = new(perSecond: 20, atOnce: 60);
    public Allowance Reports = new(perSecond: 300, atOnce: 600);

    public void NoteSent(Snapshot snapshot) => sent[sentCount++ % sent.Length] = (snapshot.Tick, snapshot);

    /// <summary>Records that a snapshot has arrived. Old ticks are ignored, and so are ticks that were never
    /// sent.</summary>
    public void Acknowledge(NetworkTick tick)
    {
        var isNew = !Acknowledged.IsValid || tick.IsNewerThan(Acknowledged);
        if (!isNew || SentSnapshot(tick) == null)
            return;
        acknowledged[2] = acknowledged[1];
        acknowledged[1] = acknowledged[0];
        acknowledged[0] = tick;
    }

    /// <summary>The snapshots to compare the next one with. There are none once the client has been silent for as long
    /// as snapshots are kept.</summary>
    public Baselines Baselines =>
        SentSnapshot(acknowledged[0]) is { } newest
        && SentSnapshot(acknowledged[1]) is { } middle
        && SentSnapshot(acknowledged[2]) is { } oldest
            ? new Baselines(newest, middle, oldest)
            : new Baselines(SentSnapshot(acknowledged[0]));

    /// <summary>The snapshot that was sent for a tick. Null if its object has been reused for a later tick.</summary>
    Snapshot? SentSnapshot(NetworkTick tick)
    {
        foreach (var entry in sent)
            if (entry.Tick == tick && entry.Snapshot?.Tick == tick)
                return entry.Snapshot;
        return null;
    }
}

/// <summary>Limits how often something may happen: a number of times per second, and a number of times at once after a
/// pause.</summary>
struct Allowance(double perSecond, double atOnce)
{
    double used,
        usedAt;

    public bool TryTake(double now)
    {
        used = Math.Max(0, used - (now - usedAt) * perSecond);
        usedAt = now;
        if (used + 1 > atOnce)
            return false;
        used++;
        return true;
    }
}
