using Engine.Animation;
using Engine.Content;
using Engine.Modeling;
using Pexa.Common.Character.Skins;
using Pexa.Common.Enums;

namespace Pexa.Client.Cloth;

/// <summary>Table of the cloth that skins wear on top of their bodies, read from <c>content/cloth.json</c>. The cloth
/// hangs from the body's bones.</summary>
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
                item.Cloth.File = content.PathOf(File);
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

    /// <summary>Logs how expensive each skin's cloth is: every swinging bone of a piece is tested against every
    /// collider of that piece.</summary>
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

/// <summary>The cloth of one hero, for all skin grades.</summary>
public sealed class CharacterSkinCloth
{
    public ColliderData[] ColliderData = [];
    public SkinClothConfig[] Skins = [];
}

public sealed class SkinClothConfig
{
    public byte Grade;

    /// <summary>Last of the grades, counted from <see cref="Grade"/>, that wear this cloth.</summary>
    public byte LastGrade;
    public ItemData[] Items = [];

    /// <summary>The colliders of the hero, copied here from <see cref="CharacterSkinCloth"/>.</summary>
    internal ColliderData[] ColliderData = [];
}

/// <summary>Ball on a bone that cloth doesn't sink into. If it has a length, it is a capsule along
/// <see cref="Direction"/>.</summary>
public sealed class ColliderData
{
    public PexaHumanBodyBones Bone;
    public float Radius,
        EndRadius,
        Length;
    public Vector3 Position,
        Direction = Vector3.UnitY;
}

/// <summary>One piece of cloth of a skin.</summary>
public sealed class ItemData
{
    /// <summary>Shape of the cloth, modelled like a hero but relative to <see cref="Bone"/>. Parts on the bones CapeA
    /// to C, HairA to C and TailA to C swing.</summary>
    public ClothRecipe Cloth = new();
    public PexaHumanBodyBones Bone;

    /// <summary>Bones whose colliders keep the cloth off.</summary>
    public PexaHumanBodyBones[] ColliderBones = [];

    public Vector3 Position;
    public Quaternion Rotation = Quaternion.Identity;

    /// <summary>Whether the cloth is drawn with the shine of hair.</summary>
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

/// <summary>Singleton that leads to the table of cloth.</summary>
public sealed class SkinTableProvider(SkinClothTable table) : IComponent
{
    public SkinClothTable Table => table;
}
