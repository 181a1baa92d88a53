namespace Engine.Netcode;

/// <summary>Snapshots that a client is known to have, the newest first. There are none, one, or three, from which
/// values can be predicted.</summary>
public readonly record struct Baselines(Snapshot? Newest, Snapshot? Middle = null, Snapshot? Oldest = null);

/// <summary>The values that an entity's components are compared with, one component after the other. These are zeros,
/// the values of the newest baseline, or a prediction from three baselines.</summary>
ref struct EntityBaseline
{
    readonly bool exists,
        predicts;
    readonly DeltaPredictor predictor;
    readonly Span<int> scratch;
    RecordWalker newest,
        middle,
        oldest;

    /// <param name="record">The entity's newest baseline. It is empty if there is none, or the entity had other
    /// components then.</param>
    /// <param name="scratch">Memory for the largest component.</param>
    public EntityBaseline(
        Protocol protocol,
        in Baselines baselines,
        NetworkTick tick,
        int id,
        ReadOnlySpan<int> record,
        Span<int> scratch
    )
    {
        this.scratch = scratch;
        exists = !record.IsEmpty;
        if (!exists)
            return;

        newest = new RecordWalker(protocol, record);
        if (baselines is not { Middle: { } second, Oldest: { } third })
            return;

        var middleRecord = second.Entities.Find(id);
        var oldestRecord = third.Entities.Find(id);
        predicts = HasSameHead(record, middleRecord) && HasSameHead(record, oldestRecord);
        if (!predicts)
            return;

        middle = new RecordWalker(protocol, middleRecord);
        oldest = new RecordWalker(protocol, oldestRecord);
        predictor = new DeltaPredictor(tick, baselines.Newest!.Tick, second.Tick, third.Tick);
    }

    /// <summary>Number of elements of the current buffer.</summary>
    public readonly int Length => exists ? newest.Length : 0;

    public static bool HasSameHead(ReadOnlySpan<int> record, ReadOnlySpan<int> other) =>
        !other.IsEmpty && RecordHead.Of(record) == RecordHead.Of(other);

    public void MoveNext()
    {
        if (exists)
            newest.MoveNext();
        if (!predicts)
            return;
        middle.MoveNext();
        oldest.MoveNext();
    }

    public readonly ReadOnlySpan<int> Component(WordLayout layout)
    {
        if (!exists)
            return Zeros(layout);
        if (!predicts || newest.Words.SequenceEqual(middle.Words))
            return newest.Words;

        var guess = scratch[..layout.Words];
        newest.Words.CopyTo(guess);
        layout.Predict(predictor, guess, middle.Words, oldest.Words);
        return guess;
    }

    public readonly ReadOnlySpan<int> Elements => exists ? newest.Words : default;

    public readonly ReadOnlySpan<int> Element(int index) => newest[index];

    public readonly ReadOnlySpan<int> Zeros(WordLayout layout)
    {
        scratch[..layout.Words].Clear();
        return scratch[..layout.Words];
    }
}
