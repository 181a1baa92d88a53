namespace Pexa.Common.Combat;

/// <summary>Presets by the hash of their name.</summary>
public class PresetStorage<T>(Dictionary<int, int> map, T[] array)
{
    public readonly Dictionary<int, int> Map = map;
    public readonly T[] Array = array;

    /// <summary>The place of a preset, or -1.</summary>
    public bool HasItem(int hash, out int index)
    {
        if (Map.TryGetValue(hash, out index)) return true;
        index = -1;
        return false;
    }
}
