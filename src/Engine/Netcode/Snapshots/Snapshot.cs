namespace Engine.Netcode;

/// <summary>The replicated state of a world at the end of a tick.</summary>
public sealed class Snapshot
{
    /// <summary>Number of snapshots that each side keeps, to compare later ones with.</summary>
    public const int Kept = 32;

    public NetworkTick Tick { get; private set; }

    /// <summary>The level of the snapshot. With 0 it only contains entities that outlast levels.</summary>
    public int Level { get; private set; }

    public RecordList Entities { get; } = new();

    /// <summary>The newest commands of each entity that takes commands.</summary>
    public RecordList Commands { get; } = new();

    public void Start(NetworkTick tick, int level)
    {
        Tick = tick;
        Level = level;
        Entities.Clear();
        Commands.Clear();
    }
}

/// <summary>Records of any length, each for an entity, sorted by the entities' ids.</summary>
public sealed class RecordList
{
    readonly List<int> ids = new(128),
        starts = new(128),
        owners = new(128);
    int[] words = new int[1024];

    public int Count => ids.Count;
    public int WordCount { get; private set; }

    public ReadOnlySpan<int> this[int index] =>
        words.AsSpan(starts[index], (index + 1 < Count ? starts[index + 1] : WordCount) - starts[index]);

    public int IdAt(int index) => ids[index];

    /// <summary>Network id of the entity's owner, if the server has stored it.</summary>
    public int OwnerAt(int index) => owners[index];

    /// <summary>The record of an entity. It is empty if there is none.</summary>
    public ReadOnlySpan<int> Find(int id) => ids.BinarySearch(id) is >= 0 and var index ? this[index] : default;

    public void Clear()
    {
        ids.Clear();
        starts.Clear();
        owners.Clear();
        WordCount = 0;
    }

    public void Begin(int id, int owner = 0)
    {
        ids.Add(id);
        starts.Add(WordCount);
        owners.Add(owner);
    }

    /// <summary>Returns space at the end of the last record. It is valid until the next call.</summary>
    public Span<int> Append(int count)
    {
        if (WordCount + count > words.Length)
            Array.Resize(ref words, 2 * (WordCount + count));
        WordCount += count;
        return words.AsSpan(WordCount - count, count);
    }
}
