namespace Pexa.Common.Combat;

/// <summary>Singleton with the attacks that a trick plays, step by step, by the held item.</summary>
public struct TrickSeriesTableSingletonStorage : IComponent
{
    public TrickSeriesTableSingletonStorageBlob TrickSeriesSettingsBlob;

    public readonly bool TryGetTrickSeriesIndex(TrickSeriesType trickType, ItemType itemType, out int index)
    {
        var found = TrickSeriesSettingsBlob.Map.TryGetValue(new TrickSeriesPairKey(trickType, itemType), out var value);
        index = value.TrickIndex;
        return found;
    }

    public readonly FrameDataBlob[] GetSeries(int index) => TrickSeriesSettingsBlob.Array[index];

    public readonly FrameDataBlob[] GetDefault() => GetSeries(0);

    /// <summary>Returns the series for a trick and an item, or the default series if there is none.</summary>
    public readonly FrameDataBlob[] GetAttackPreset(TrickSeriesType trickType, ItemType itemType) =>
        TryGetTrickSeriesIndex(trickType, itemType, out var index) ? GetSeries(index) : GetDefault();

    /// <summary>Returns the index of a step's clip. For an item without an entry, it is the first clip of the bare
    /// hands.</summary>
    public readonly int GetAnimationIndex(TrickSeriesPairKey key, int combo)
    {
        var map = TrickSeriesSettingsBlob.Map;
        if (map.TryGetValue(key, out var entry))
            return entry.AnimationIndex + combo;
        return map.TryGetValue(key with { ItemType = ItemType.None }, out var bare) ? bare.AnimationIndex : 0;
    }

    public readonly FrameDataBlob GetFrameDataBlob(in FrameDataComponent state, ItemType itemType)
    {
        var series = GetAttackPreset(state.CurrentTrick, itemType);
        return series[(ushort)state.SeriesCounter % series.Length];
    }
}

/// <summary>The attack series. Each has at least one step; series 0 is the default.</summary>
public sealed class TrickSeriesTableSingletonStorageBlob(
    Dictionary<TrickSeriesPairKey, TrickSeriesPairValue> map,
    FrameDataBlob[][] array
)
{
    public readonly Dictionary<TrickSeriesPairKey, TrickSeriesPairValue> Map = map;
    public readonly FrameDataBlob[][] Array = array;
}

public readonly record struct TrickSeriesPairKey(TrickSeriesType TrickSeriesType, ItemType ItemType)
{
    public override int GetHashCode() => unchecked((int)ItemType + (int)TrickSeriesType * 23 + 8993);

    public override string ToString() => $"(p1:{TrickSeriesType} | p2:{ItemType})";
}

public readonly record struct TrickSeriesPairValue(int TrickIndex, int AnimationIndex);
