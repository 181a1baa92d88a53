namespace Pexa.Common.Items;

/// <summary>Chooses the next item of a dispenser manager: either in order, or at random. The random choice prefers
/// items that haven't appeared lately, and never repeats the very last item.</summary>
/// <param name="random">A copy of the generator, so that each choice can be repeated.</param>
/// <param name="chances">Buffer for the running sums, with one element for each chance.</param>
public ref struct GetItemHandler(XorShift random, Span<float> chances)
{
    /// <summary>Value in place of the sum for an item that can't be chosen.</summary>
    const float Excluded = -1;

    public XorShift Random = random;
    public readonly Span<float> Chances = chances;
    public float RandomValue;

    /// <summary>The chosen item; None before the choice, or if no item could be chosen.</summary>
    public ItemType ResultType;

    public void Next(ref ItemDispenserQueueManager manager, DynamicBuffer<LastItemBuffer> ring)
    {
        var preset = manager.ItemDispenserQueueManagerPreset;
        if (preset.Chances.Length == 1)
            ResultType = preset.Chances[0].Type;
        else if (preset.Randomize)
            GetRandomizeTarget(preset, ref manager.BufferIndex, ring);
        else
            ResultType = preset
                .Chances[manager.BufferIndex = NextIndex(manager.BufferIndex, preset.Chances.Length)]
                .Type;
    }

    void GetRandomizeTarget(
        ItemDispenserQueueManagerData preset,
        ref byte lastIndex,
        DynamicBuffer<LastItemBuffer> ring
    )
    {
        Span<int> counts = stackalloc int[preset.Chances.Length];
        foreach (ref var slot in ring)
            if (slot.ItemIndex < counts.Length)
                counts[slot.ItemIndex]++;
        var last = lastIndex < ring.Length ? ring[lastIndex].ItemIndex : ItemDispenserQueueManager.None;
        RandomValue = Random.NextFloat(0, CalculateSum(preset, counts, last));

        for (var i = 0; i < Chances.Length; i++)
        {
            if (!(Chances[i] >= RandomValue))
                continue;
            ResultType = preset.Chances[i].Type;
            if (ring.Length == 0)
                return;
            lastIndex = NextIndex(lastIndex, ring.Length);
            ring[lastIndex].ItemIndex = (byte)i;
            return;
        }
    }

    /// <summary>Fills in the running sums, and returns the total.</summary>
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

    static byte NextIndex(byte index, int length) =>
        (byte)(index == ItemDispenserQueueManager.None ? 0 : (index + 1) % length);
}
