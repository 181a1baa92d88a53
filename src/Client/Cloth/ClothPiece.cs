using Engine.Animation;
using Pexa.Common.Character.Skins;
using Pexa.Utils.Extensions;

namespace Pexa.Client.Cloth;

/// <summary>Cloth that hangs from its object and swings when that moves.</summary>
public sealed class ClothPiece : SceneBehaviour
{
    readonly List<ClothCollider> _colliders = [];
    RoundObstacle[] _obstacles = [];
    BodyPose _pose = null!;
    MeshInstance _seen = null!;

    public Material Material => _seen.Material;

    internal void Set(ClothRecipe recipe, bool isHair)
    {
        _pose = new BodyPose(recipe.Skeleton);
        var material = new Material("cloth", Shaders.Hero);
        material.SetColor(Shaders.OutlineColor, SkinContent.Contour);
        material.SetFloat(Shaders.OutlineEnable, 1);
        if (isHair)
            material.SetFloat(Shaders.Hair, 1);
        // Unseen until it was first moved to its place.
        _seen = new MeshInstance(recipe.Mesh, material) { Bones = _pose.Skin, Visible = false };
        Stage.Picture.Add(_seen);
    }

    public void SetLayer(int layer)
    {
        Object.SetLayerRecursively(layer);
        _seen.Layer = layer;
    }

    public void Add(ClothCollider collider)
    {
        _colliders.Add(collider);
        _obstacles = new RoundObstacle[_colliders.Count];
    }

    public void Simulate(float delta, in Swinging how)
    {
        _seen.Visible = IsRunning;
        if (!IsRunning)
            return;
        for (var i = 0; i < _obstacles.Length; i++)
            _obstacles[i] = _colliders[i].Obstacle;
        var place = Object.World;
        _seen.Transform = Matrix4x4.CreateFromQuaternion(place.Rotation) * Matrix4x4.CreateTranslation(place.Position);
        _pose.Rest(new Posture());
        _pose.Swing(_seen.Transform, delta, how, _obstacles);
    }

    protected override void OnDestroyed() => Stage?.Picture.Remove(_seen);
}

/// <summary>Keeps cloth out of a ball or capsule around its object.</summary>
public sealed class ClothCollider : SceneBehaviour
{
    public ColliderData Data = new();

    public RoundObstacle Obstacle
    {
        get
        {
            var place = Object.World;
            var half = Vector3.Transform(Data.Direction * (Data.Length / 2), place.Rotation);
            return new RoundObstacle(
                place.Position - half,
                place.Position + half,
                Data.Radius,
                Data.Length > 0 && Data.EndRadius > 0 ? Data.EndRadius : Data.Radius
            );
        }
    }
}
