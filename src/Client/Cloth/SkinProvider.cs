/*
 * Builds and updates the separate cloth of one character. UpdateSkin compares the body's look with
 * the last one seen, calls Dress when skin or grade changes, and writes to the materials only what
 * changed. Dress hangs pieces and colliders on borrowed scene objects, one per bone, which Follow
 * moves to the body's bones before it simulates the pieces. Destroy returns what was borrowed, and
 * the component's Dispose leads there.
 */
using Engine.Animation;
using Pexa.Common.Enums;
using Pexa.Common.Palette;

namespace Pexa.Client.Cloth;

/// <summary>Links a character to the <see cref="Cloth.SkinProvider"/> that dresses it.</summary>
public sealed class SkinProviderComponent(SkinProvider provider) : IComponent, IDisposable
{
    public SkinProvider SkinProvider => provider;

    public void Dispose() => provider.Destroy();
}

/// <summary>Dresses one character in the cloth of its skin, gives the cloth the colours of the body, and moves it with
/// the bones.</summary>
public sealed class SkinProvider(SkinClothTable table, SkinPoolComponent pool)
{
    static readonly Vector3 FarAway = new(1000);

    readonly List<(PexaHumanBodyBones bone, SceneObject boneObject)> _transforms = [];
    readonly List<(PexaHumanBodyBones bone, ClothCollider collider)> _colliders = [];
    readonly List<ClothPiece> _skins = [];
    /// <summary>
    /// Array that the current colliders were made from; null when there are none.
    /// </summary>
    ColliderData[]? _colliderData;
    int? _id;
    byte? _grade;
    ushort? _hairColor;
    byte _skinMetaShader;
    int _layer;

    /// <param name="shader">Special shader of the body; null for the usual one.</param>
    public void UpdateSkin(in ActualSkinData skin, string? shader, Palette palette, in ColorFillComponent fill)
    {
        // A null ID or grade counts as a value too, so a body that loses its skin also loses its
        // cloth.
        var isNew = skin.Id != _id || skin.Grade != _grade;
        if (isNew)
            Dress(skin.Id, skin.Grade);
        var isShaderNew = isNew || _skinMetaShader != skin.MetaShader;
        // Hair colour is written for new pieces, and otherwise only under the usual shader. If the
        // colour goes from 3 to 5 under a special shader, nothing is written; the return to shader
        // 0 counts as a shader change and writes 5.
        var isHairNew = isNew || (isShaderNew || _hairColor != skin.HairColor) && skin.MetaShader == 0;
        _skinMetaShader = skin.MetaShader;
        _hairColor = skin.HairColor;
        if (!isShaderNew && !isHairNew && !fill.Updated)
            return;
        foreach (var piece in _skins)
        {
            if (isShaderNew)
                piece.Material.Shader = shader ?? Shaders.Hero;
            if (isHairNew)
                piece.Material.SetVector(
                    Shaders.HairColor,
                    skin.HairColor is { } color ? palette.GetColorByIndex(color) : default
                );
            // New pieces have fresh materials, so they need the current fill even if it hasn't
            // changed.
            if (!isNew && !fill.Updated)
                continue;
            piece.Material.SetFloat(Shaders.FlashValue, fill.Alpha);
            piece.Material.SetVector(Shaders.FlashColor, fill.Color);
            piece.Material.SetFloat(Shaders.FresnelMultiplier, fill.FresnelMultiplier);
            piece.Material.SetFloat(Shaders.FresnelPower, fill.FresnelPower);
            piece.Material.SetVector(Shaders.FresnelColor, fill.FresnelColor);
        }
    }

    void Dress(int? id, byte? grade)
    {
        // The old pieces go first, because they refer to colliders that may be returned to the
        // pool below.
        ClearSkins();
        // Stored even when the table has no cloth for this skin, so the search isn't repeated in
        // each update.
        _id = id;
        _grade = grade;
        if (id == null || grade == null || !table.TryGetSkin(id.Value, grade.Value, out var config))
            return;
        // Compares references, not contents. The table gives all skins of a hero the same array,
        // so a change of grade within a hero keeps the colliders.
        if (_colliderData != config.ColliderData)
        {
            ClearColliders();
            _colliderData = config.ColliderData;
            foreach (var data in _colliderData)
                _colliders.Add((data.Bone, pool.GetCollider(BoneObject(data.Bone), data)));
        }
        foreach (var item in config.Items)
        {
            // The piece is a child of the bone's object, so moving that object in Follow carries
            // the cloth along at its offset.
            var clothObject = BoneObject(item.Bone).Stage!.Create("Cloth", BoneObject(item.Bone));
            clothObject.Local = new LocalTransform(item.Position, item.Rotation);
            var piece = clothObject.Add<ClothPiece>();
            piece.Set(item.Cloth, item.IsHair);
            piece.SetLayer(_layer);
            // Each piece gets only the colliders on the bones that its item lists.
            foreach (var (bone, collider) in _colliders)
                if (item.ColliderBones.Contains(bone))
                    piece.Add(collider);
            _skins.Add(piece);
        }
    }

    /// <summary>
    /// Returns the one object that stands for this bone, borrowing it on first use. It is kept
    /// until Destroy, even if a later skin doesn't need it.
    /// </summary>
    SceneObject BoneObject(PexaHumanBodyBones bone)
    {
        foreach (var (known, boneObject) in _transforms)
            if (known == bone)
                return boneObject;
        _transforms.Add((bone, pool.GetSceneObject()));
        return _transforms[^1].boneObject;
    }

    /// <summary>Shows or hides the cloth. It is hidden while its character is dead.</summary>
    public void Show(bool isShown)
    {
        foreach (var piece in _skins)
            piece.Object.Active = isShown;
    }

    /// <summary>Moves the cloth to the render layer of its body, so that a camera sees both or neither.</summary>
    public void UpdateLayer(int layer)
    {
        if (_layer == layer)
            return;
        _layer = layer;
        foreach (var piece in _skins)
            piece.SetLayer(layer);
    }

    /// <summary>Moves the cloth to the current positions of the body's bones and simulates its swinging.</summary>
    public void Follow(World world, Entity body, float delta, in Swinging swinging)
    {
        var bones = world.Buffer<BoneElement>(body).Span;
        foreach (var (bone, boneObject) in _transforms)
        {
            // The bone's number is its index in the buffer. If the body lacks the bone, the object
            // stays where it was.
            if ((int)bone >= bones.Length || !world.TryGet(bones[(int)bone].Entity, out LocalToWorld transform))
                continue;
            var position = transform.Position;
            var rotation = transform.Rotation;
            // One NaN or infinite component makes the squared length non-finite, so a single test
            // covers them all. Such a bone is moved far off, which keeps broken numbers out of the
            // simulation.
            if (float.IsFinite(position.LengthSquared()) && float.IsFinite(rotation.LengthSquared()))
                boneObject.Local = new LocalTransform(position, rotation);
            else
                boneObject.Local.Position = FarAway;
        }
        // The pieces read their scene objects' positions, so all bones have to be moved before
        // this.
        var wearer = world.Get<LocalToWorld>(body).Value;
        foreach (var piece in _skins)
            piece.Simulate(wearer, delta, swinging);
    }

    void ClearSkins()
    {
        foreach (var piece in _skins)
            piece.Object.Destroy();
        _skins.Clear();
    }

    void ClearColliders()
    {
        foreach (var (_, collider) in _colliders)
            pool.AddCollider(collider);
        _colliders.Clear();
        _colliderData = null;
    }

    public void Destroy()
    {
        // Goes from the dependent to the base: pieces use colliders, and colliders hang on bone
        // objects, so the bone objects are returned last.
        ClearSkins();
        ClearColliders();
        foreach (var (_, boneObject) in _transforms)
            pool.AddSceneObject(boneObject);
        _transforms.Clear();
        // Forgetting the skin makes a later UpdateSkin dress the character again.
        _id = null;
        _grade = null;
    }
}
