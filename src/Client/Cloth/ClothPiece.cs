/*
 * Draws and swings one piece of cloth, and describes the shapes that keep it out of the body. A
 * ClothPiece must get its recipe through Set before its layer, material or simulation is used,
 * because Set creates the mesh and pose. Colliders are then added, and Simulate reads their
 * current obstacles, places the mesh at its scene object and swings the pose.
 */
using Engine.Animation;
using Pexa.Common.Character.Skins;
using Pexa.Utils.Extensions;

namespace Pexa.Client.Cloth;

/// <summary>Piece of cloth that hangs from its scene object and swings when that moves.</summary>
public sealed class ClothPiece : SceneBehaviour
{
    readonly List<ClothCollider> _colliders = [];
    RoundObstacle[] _obstacles = [];
    BodyPose _pose = null!;
    MeshInstance _mesh = null!;

    public Material Material => _mesh.Material;

    internal void Set(ClothRecipe recipe, bool isHair)
    {
        _pose = new BodyPose(recipe.Skeleton);
        var material = new Material("cloth", Shaders.Hero);
        material.SetColor(Shaders.OutlineColor, SkinContent.Contour);
        material.SetFloat(Shaders.OutlineEnable, 1);
        if (isHair)
            material.SetFloat(Shaders.Hair, 1);
        // Invisible until it has been moved to its position for the first time.
        _mesh = new MeshInstance(recipe.Mesh, material) { Bones = _pose.Skin, Visible = false };
        Stage.Picture.Add(_mesh);
    }

    public void SetLayer(int layer)
    {
        Object.SetLayerRecursively(layer);
        _mesh.Layer = layer;
    }

    public void Add(ClothCollider collider)
    {
        _colliders.Add(collider);
        // Keeps the array as long as the list, so Simulate can refill it in place without
        // allocating.
        _obstacles = new RoundObstacle[_colliders.Count];
    }

    public void Simulate(in Matrix4x4 wearer, float delta, in Swinging settings)
    {
        _mesh.Wearer = wearer;
        // A piece that isn't running is hidden and keeps its pose unsimulated.
        _mesh.Visible = IsRunning;
        if (!IsRunning)
            return;
        // Colliders move with their bones, so their obstacles are read afresh each time.
        for (var i = 0; i < _obstacles.Length; i++)
            _obstacles[i] = _colliders[i].Obstacle;
        var transform = Object.World;
        // Rotates first and then moves. The scale of the scene object is left out.
        _mesh.Transform =
            Matrix4x4.CreateFromQuaternion(transform.Rotation) * Matrix4x4.CreateTranslation(transform.Position);
        // Swinging starts from the rest posture, so the pose is reset before each simulation.
        _pose.Rest(new Posture());
        _pose.Swing(_mesh.Transform, delta, settings, _obstacles);
    }

    protected override void OnDestroyed() => Stage?.Picture.Remove(_mesh);
}

/// <summary>Keeps cloth out of a ball or capsule at its scene object.</summary>
public sealed class ClothCollider : SceneBehaviour
{
    public ColliderData Data = new();

    public RoundObstacle Obstacle
    {
        get
        {
            var transform = Object.World;
            // The ends lie half the length to either side: a length of 0.4 along Y gives ends 0.2
            // above and below the centre. With length 0 both ends meet and form a ball.
            var half = Vector3.Transform(Data.Direction * (Data.Length / 2), transform.Rotation);
            return new RoundObstacle(
                transform.Position - half,
                transform.Position + half,
                Data.Radius,
                Data.Length > 0 && Data.EndRadius > 0 ? Data.EndRadius : Data.Radius
            );
        }
    }
}
