namespace Engine.Netcode;

/// <summary>Statistics of a client's connections since the client was created. Only snapshots of a level are
/// counted.</summary>
public sealed class NetworkStatistics
{
    /// <summary>Corrections are counted from this length in metres.</summary>
    public const float NoticeableCorrection = 0.1f;

    public int Snapshots { get; internal set; }
    public long SnapshotBytes { get; internal set; }

    /// <summary>The size that the snapshots would have without compression.</summary>
    public long RawBytes { get; internal set; }
    public long BytesSent { get; internal set; }
    public double SecondsConnected { get; internal set; }
    public int Replays { get; internal set; }
    public long ReplayedTicks { get; internal set; }
    public int LongestReplay { get; internal set; }

    /// <summary>Number of replays while the player controlled something.</summary>
    public int OwnReplays { get; internal set; }

    /// <summary>Number of those replays that moved it noticeably.</summary>
    public int OwnCorrections { get; internal set; }

    /// <summary>Commands on the latest connection, as the server counts them.</summary>
    public int Commands { get; internal set; }
    public int LateCommands { get; internal set; }

    public double MeanSnapshotBytes => Share(SnapshotBytes, Snapshots);
    public double UpBytesPerSecond => Share(BytesSent, SecondsConnected);
    public double CorrectedShare => Share(OwnCorrections, OwnReplays);
    public double LateCommandShare => Share(LateCommands, Commands);
    public double MeanReplayedTicks => Share(ReplayedTicks, Replays);

    static double Share(double part, double whole) => whole > 0 ? part / whole : 0;
}
