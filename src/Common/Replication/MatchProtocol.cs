using System.Security.Cryptography;
using System.Text;
using Engine.Scenes;

namespace Pexa.Common.Replication;

/// <summary>What the server of a match and its clients agree on.</summary>
public static class MatchProtocol
{
    public const ushort DefaultPort = 7979;

    /// <summary>The content that decides how a tick goes.</summary>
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

    /// <summary>Numbers what the rules can name in a level. Of that, what has a state besides its place
    /// travels.</summary>
    public static void NumberPlaced(World world, IReadOnlyList<Entity> made)
    {
        var index = 0;
        foreach (var entity in made)
        {
            var travels = Protocol.Types.Any(type =>
                type.Layout.Type != typeof(LocalTransform) && world.HasType(entity, type.Component)
            );
            if (!travels && !world.Has<PhysicsCollider>(entity) && !world.Has<SplineBlobAssetComponent>(entity))
                continue;

            if (travels)
                world.Add(entity, new Replicated { Name = ReplicaId.Placed(index) });
            world.Add(entity, new PrePlacedIndex { Value = index++ });
        }
    }
}
