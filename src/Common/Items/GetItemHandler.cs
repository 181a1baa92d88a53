namespace Pexa.Common.Items;

/// <summary>Chooses the next item of a dispenser manager: in turn, or by a draw that favours what has not come lately
/// and never repeats the very last item.</summary>
/// <param name="random">A copy of its own, so that every choice can be made again.</param>
/// <param name="chances">Room for one sum a chance.</param>
public ref struct GetItemHandler(XorShift random, Span<float> chances)
{
    /// <summary>Sum of an item that can't be drawn.</summary>
    const float Excluded = -1;

    public XorShift Random = random;
    public readonly Span<float> Chances = chances;
    public float RandomValue;

    /// <summary>The chosen item; none before the choice, and when no chance is left.</summary>
    public ItemType ResultType;

    public void Next(ref ItemDispenserQueueManager manager, DynamicBuffer<LastItemBuffer> ring)
    {
        var preset = manager.ItemDispenserQueueManagerPreset;
        if (preset.Chances.Length == 1)
            ResultType = preset.Chances[0].Type;
        else if (preset.Randomize)
            GetRandomizeTarget(preset, ref manager.BufferIndex, ring);
        else
            ResultType = preset.Chances[manager.BufferIndex = After(manager.BufferIndex, preset.Chances.Length)].Type;
    }

    void GetRandomizeTarget(ItemDispenserQueueManagerData preset, ref byte cursor, DynamicBuffer<LastItemBuffer> ring)
    {
        Span<int> counts = stackalloc int[preset.Chances.Length];
        foreach (ref var slot in ring)
            if (slot.ItemIndex < counts.Length)
                counts[slot.ItemIndex]++;
        var last = cursor < ring.Length ? ring[cursor].ItemIndex : ItemDispenserQueueManager.None;
        RandomValue = Random.NextFloat(0, CalculateSum(preset, counts, last));

        for (var i = 0; i < Chances.Length; i++)
        {
            if (!(Chances[i] >= RandomValue))
                continue;
            ResultType = preset.Chances[i].Type;
            if (ring.Length == 0)
                return;
            cursor = After(cursor, ring.Length);
            ring[cursor].ItemIndex = (byte)i;
            return;
        }
    }

    /// <summary>Fills in the running sums and returns the whole.</summary>
    readonly float CalculateSum(ItemDispenserQueueManagerData preset, ReadOnlySpan<int> counts, int last)
    {
        var scales = preset.ChanceScalesBySpawnedCount;
        var total = 0f;
        for (var i = 0; i < counts.Length; i++)
        {
            if (i != last)
                total += scales[Math.Min(counts[i], scales.Length - 1)] * preset.Chances[i].DispenseWeightCoefficient;
            Chances[i] = i == last ? Excluded : total;
        }
        return total;
    }

    static byte After(byte cursor, int length) =>
        (byte)(cursor == ItemDispenserQueueManager.None ? 0 : (cursor + 1) % length);
}
