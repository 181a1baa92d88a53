namespace Engine.Netcode;

/// <summary>What travels of a world at the end of one tick.</summary>
public sealed class Snapshot
{
    /// <summary>As many as each end keeps, to write and read later ones against.</summary>
    public const int Kept = 32;

    public NetworkTick Tick { get; private set; }

    /// <summary>The level that it shows; 0 when it only holds what belongs to the whole match.</summary>
    public int Level { get; private set; }

    public RecordList Entities { get; } = new();

    /// <summary>Of each entity that takes commands, the newest ones, one after the other.</summary>
    public RecordList Commands { get; } = new();

    public void Start(NetworkTick tick, int level)
    {
        Tick = tick;
        Level = level;
        Entities.Clear();
        Commands.Clear();
    }
}

/// <summary>Runs of words, each for one entity, in the order of the entities' ids.</summary>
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

    /// <summary>Network id of the entity's owner, where the server has noted one.</summary>
    public int OwnerAt(int index) => owners[index];

    /// <summary>Empty when the entity is not among them.</summary>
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

    /// <summary>Room at the end of the last record, good until more is asked for.</summary>
    public Span<int> Append(int count)
    {
        if (WordCount + count > words.Length)
            Array.Resize(ref words, 2 * (WordCount + count));
        WordCount += count;
        return words.AsSpan(WordCount - count, count);
    }
}
