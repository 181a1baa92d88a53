using Engine.Entities;

namespace Engine.Netcode;

/// <summary>What the server knows of one client.</summary>
sealed class ClientLink(int link, double now, CommandLog commands)
{
    readonly (NetworkTick Tick, Snapshot? Snapshot)[] sent = new (NetworkTick, Snapshot?)[Snapshot.Kept];

    /// <summary>The newest first.</summary>
    readonly NetworkTick[] acknowledged = new NetworkTick[3];
    int sentCount;

    public int Link => link;
    public double OpenedAt { get; } = now;
    public CommandLog Commands => commands;
    public NetworkTick Acknowledged => acknowledged[0];

    /// <summary>0 and null before the handshake.</summary>
    public int NetworkId;
    public Entity Connection;

    /// <inheritdoc cref="NetworkServer.Admit"/>
    public bool IsAdmitted;
    public double HeardAt = now;

    /// <summary>The level that the client has, or 0.</summary>
    public int Level;

    /// <summary>Of its newest report: the client's own time, when it came, the tick that was next then, and how late it was for that.</summary>
    public uint ReportStamp;
    public double ReportedAt;
    public NetworkTick ReportArrival;
    public int CommandAge;

    public Allowance Messages = new(perSecond: 20, atOnce: 60);
    public Allowance Reports = new(perSecond: 300, atOnce: 600);

    public void NoteSent(Snapshot snapshot) => sent[sentCount++ % sent.Length] = (snapshot.Tick, snapshot);

    /// <summary>An old tick, and one that was never sent, says nothing.</summary>
    public void Acknowledge(NetworkTick tick)
    {
        var isNew = !Acknowledged.IsValid || tick.IsNewerThan(Acknowledged);
        if (!isNew || Sent(tick) == null)
            return;
        acknowledged[2] = acknowledged[1];
        acknowledged[1] = acknowledged[0];
        acknowledged[0] = tick;
    }

    /// <summary>None once the client has been silent for as long as snapshots are kept.</summary>
    public Baselines Baselines =>
        Sent(acknowledged[0]) is { } newest
        && Sent(acknowledged[1]) is { } middle
        && Sent(acknowledged[2]) is { } oldest
            ? new Baselines(newest, middle, oldest)
            : new Baselines(Sent(acknowledged[0]));

    /// <summary>Null too when its room has been used for a later tick.</summary>
    Snapshot? Sent(NetworkTick tick)
    {
        foreach (var entry in sent)
            if (entry.Tick == tick && entry.Snapshot?.Tick == tick)
                return entry.Snapshot;
        return null;
    }
}

/// <summary>Lets something happen so often a second, and so often at once after a quiet time.</summary>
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
