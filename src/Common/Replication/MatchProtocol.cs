using System.Security.Cryptography;
using System.Text;
using Engine.Scenes;

namespace Pexa.Common.Replication;

/// <summary>The network protocol of a match, on which the server and its clients must agree.</summary>
public static class MatchProtocol
{
    public const ushort DefaultPort = 7979;

    /// <summary>The content that affects the simulation, and so must be equal on server and clients.</summary>
    static readonly string[] RuleFiles =
    [
        "animators/",
        "characters/",
        "clips/",
        "collectables.json",
        "combat/",
        "constants.json",
        "enums.json",
        "items/",
        "levels/",
        "machines/",
        "pieces/",
        "presets/",
        "shared/",
        "taunts.json",
        "templates/",
    ];

    public static Protocol Protocol { get; } = new(typeof(MatchProtocol).Assembly);

    public static ulong VersionOf(ContentFolder content)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (var name in content.AllNames.Where(IsRule).Order(StringComparer.Ordinal))
            hash.AppendData(Encoding.UTF8.GetBytes(name + content.ReadText(name).ReplaceLineEndings("\n")));
        return BitConverter.ToUInt64(hash.GetHashAndReset());

        static bool IsRule(string name) => RuleFiles.Any(start => name.StartsWith(start, StringComparison.Ordinal));
    }

    /// <summary>Numbers the entities of a level that messages or components can refer to. Those with a replicated
    /// component besides their transform are replicated.</summary>
    public static void NumberPlaced(World world, IReadOnlyList<Entity> made)
    {
        var index = 0;
        foreach (var entity in made)
        {
            var isReplicated = Protocol.Types.Any(type =>
                type.Layout.Type != typeof(LocalTransform) && world.HasType(entity, type.Component)
            );
            if (!isReplicated && !world.Has<PhysicsCollider>(entity) && !world.Has<SplineBlobAssetComponent>(entity))
                continue;

            if (isReplicated)
                world.Add(entity, new Replicated { Name = ReplicaId.Placed(index) });
            world.Add(entity, new PrePlacedIndex { Value = index++ });
        }
    }
}
