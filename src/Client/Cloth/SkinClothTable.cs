using Engine.Animation;
using Engine.Content;
using Engine.Modeling;
using Pexa.Common.Character.Skins;
using Pexa.Common.Enums;

namespace Pexa.Client.Cloth;

/// <summary>What skins wear that is no part of their bodies: cloth that hangs from their bones. Written in content/cloth.json.</summary>
public sealed class SkinClothTable
{
    readonly Dictionary<(int id, byte grade), SkinClothConfig> _skinClothDataMap = [];

    public SkinClothTable(ContentFolder content, SkinContent skins)
    {
        const string File = "cloth.json";
        foreach (
            var (hero, character) in new AuthoredJson().Read<Dictionary<string, CharacterSkinCloth>>(content, File)
        )
        foreach (var config in character.Skins)
        {
            config.ColliderData = character.ColliderData;
            foreach (var item in config.Items)
                item.Cloth.Place = content.PathOf(File);
            for (int grade = config.Grade; grade <= Math.Max(config.Grade, config.LastGrade); grade++)
            {
                var skin = skins.Find($"{hero}/{grade}");
                if (!_skinClothDataMap.TryAdd((skin.Id, skin.Grade), config))
                    throw new ContentException($"{content.PathOf(File)}: {hero}/{grade} is dressed twice.");
            }
        }
    }

    public bool TryGetSkin(int id, byte grade, out SkinClothConfig config) =>
        _skinClothDataMap.TryGetValue((id, grade), out config!);

    /// <summary>Logs what each skin's cloth costs: every swinging bone of a piece is kept off every collider that the piece
    /// heeds.</summary>
    public void CalculateConnections()
    {
        foreach (var ((id, grade), config) in _skinClothDataMap)
        {
            var (bones, connections) = (0, 0);
            foreach (var item in config.Items)
            {
                var swinging = BodyPose.SwingingBones(item.Cloth.Skeleton);
                bones += swinging;
                connections +=
                    swinging * config.ColliderData.Count(collider => item.ColliderBones.Contains(collider.Bone));
            }
            Log.Info(
                $"Skin: {id}, Grade: {grade}, Colliders: {config.ColliderData.Length}, Items: {config.Items.Length}, Bones: {bones} Total Connections: {connections}"
            );
        }
    }
}

/// <summary>The cloth of one hero, in all grades.</summary>
public sealed class CharacterSkinCloth
{
    public ColliderData[] ColliderData = [];
    public SkinClothConfig[] Skins = [];
}

public sealed class SkinClothConfig
{
    public byte Grade;

    /// <summary>Finer grades up to this one wear the same.</summary>
    public byte LastGrade;
    public ItemData[] Items = [];

    /// <summary>That of the hero.</summary>
    internal ColliderData[] ColliderData = [];
}

/// <summary>A ball on a bone that cloth doesn't sink into; with a length, a capsule along the <see cref="Direction"/>.</summary>
public sealed class ColliderData
{
    public PexaHumanBodyBones Bone;
    public float Radius,
        EndRadius,
        Length;
    public Vector3 Position,
        Direction = Vector3.UnitY;
}

/// <summary>One piece of cloth.</summary>
public sealed class ItemData
{
    /// <summary>Modelled like a hero, seen from the bone it hangs from. What swings hangs on CapeA to C, HairA to C or TailA to C.</summary>
    public ClothRecipe Cloth = new();
    public PexaHumanBodyBones Bone;

    /// <summary>The bones whose balls keep it off.</summary>
    public PexaHumanBodyBones[] ColliderBones = [];

    public Vector3 Position;
    public Quaternion Rotation = Quaternion.Identity;

    /// <summary>Shines as hair does.</summary>
    public bool IsHair;
}

public sealed class ClothRecipe : BodyRecipe
{
    readonly Lazy<Skeleton> _skeleton;
    readonly Lazy<Mesh> _mesh;

    public ClothRecipe()
    {
        _skeleton = new(BuildSkeleton);
        _mesh = new(() =>
        {
            HeroRecipe.Paint(this);
            return BuildMesh("cloth", Skeleton);
        });
    }

    internal Skeleton Skeleton => _skeleton.Value;
    internal Mesh Mesh => _mesh.Value;
}

/// <summary>Where the world finds its table.</summary>
public sealed class SkinTableProvider(SkinClothTable table) : IComponent
{
    public SkinClothTable Table => table;
}
