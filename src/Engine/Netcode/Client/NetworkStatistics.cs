namespace Engine.Netcode;

/// <summary>How a client's line has done since the client was made. Only snapshots of a level count.</summary>
public sealed class NetworkStatistics
{
    /// <summary>Metres from which a correction counts as one.</summary>
    public const float NoticeableCorrection = 0.1f;

    public int Snapshots { get; internal set; }
    public long SnapshotBytes { get; internal set; }

    /// <summary>What those snapshots would take unpacked.</summary>
    public long RawBytes { get; internal set; }
    public long BytesSent { get; internal set; }
    public double SecondsConnected { get; internal set; }
    public int Replays { get; internal set; }
    public long ReplayedTicks { get; internal set; }
    public int LongestReplay { get; internal set; }

    /// <summary>Replays while the player had something to steer, and those of them that moved it noticeably.</summary>
    public int OwnReplays { get; internal set; }
    public int OwnCorrections { get; internal set; }

    /// <summary>As the server counts them on the latest connection.</summary>
    public int Commands { get; internal set; }
    public int LateCommands { get; internal set; }

    public double MeanSnapshotBytes => Share(SnapshotBytes, Snapshots);
    public double UpBytesPerSecond => Share(BytesSent, SecondsConnected);
    public double CorrectedShare => Share(OwnCorrections, OwnReplays);
    public double LateCommandShare => Share(LateCommands, Commands);
    public double MeanReplayedTicks => Share(ReplayedTicks, Replays);

    static double Share(double part, double whole) => whole > 0 ? part / whole : 0;
}
