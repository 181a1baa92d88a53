using Pexa.Common.Types;

namespace Pexa.Meta.Configs;

/// <summary>Finds the id that the rules use for a level by the scene hash that a match uses.</summary>
public sealed class MetaMapConfig(IEnumerable<MetaMapConfig.SceneHashToId> hashesToIds)
{
    public sealed record SceneHashToId(SerializedSceneHash Scene, string Id);

    Dictionary<SerializedSceneHash, string> Ids =>
        field ??= hashesToIds.GroupBy(row => row.Scene).ToDictionary(rows => rows.Key, rows => rows.Last().Id);

    public string HashToId(SerializedSceneHash hash)
    {
        if (Ids.TryGetValue(hash, out var id))
            return id;
        Log.Error($"Can't find id for hash: {hash.SceneHash}. Check MetaMapConfig to fix.");
        return "";
    }
}
