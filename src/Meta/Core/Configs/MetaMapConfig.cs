using Pexa.Common.Types;

namespace Pexa.Meta.Configs;

/// <summary>Tells the id by which the rules know a level from the hash by which a match does.</summary>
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
