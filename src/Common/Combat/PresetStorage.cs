namespace Pexa.Common.Combat;

/// <summary>Presets of one kind, which are found by the hash of their name.</summary>
public class PresetStorage<T>(IReadOnlyDictionary<string, T> presets)
{
    public readonly Dictionary<int, int> Map = presets
        .Keys.Index()
        .ToDictionary(name => (int)NameHash<T>.Of(name.Item), name => name.Index);
    public readonly T[] Array = [.. presets.Values];

    /// <summary>Finds the index of a preset; -1 if there is none.</summary>
    public bool HasItem(int hash, out int index)
    {
        if (Map.TryGetValue(hash, out index))
            return true;
        index = -1;
        return false;
    }
}
