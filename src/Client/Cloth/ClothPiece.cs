using System.Numerics;
using Engine.Animation;
using Engine.Rendering;
using Engine.Scenes;
using Pexa.Common.Character.Skins;
using Pexa.Utils.Extensions;

namespace Pexa.Client.Cloth;

/// <summary>Cloth that hangs from its object and swings when that moves.</summary>
public sealed class ClothPiece : SceneBehaviour
{
    readonly List<ClothCollider> colliders = [];
    RoundObstacle[] obstacles = [];
    BodyPose pose = null!;
    MeshInstance seen = null!;

    public Material Material => seen.Material;

    internal void Set(ClothRecipe recipe, bool isHair)
    {
        pose = new BodyPose(recipe.Skeleton);
        var material = new Material("cloth", Shaders.Hero);
        material.SetColor(Shaders.OutlineColor, SkinContent.Contour);
        material.SetFloat(Shaders.OutlineEnable, 1);
        if (isHair)
            material.SetFloat(Shaders.Hair, 1);
        // Unseen until it was first moved to its place.
        seen = new MeshInstance(recipe.Mesh, material) { Bones = pose.Skin, Visible = false };
        Stage.Picture.Add(seen);
    }

    public void SetLayer(int layer)
    {
        Object.SetLayerRecursively(layer);
        seen.Layer = layer;
    }

    public void Add(ClothCollider collider)
    {
        colliders.Add(collider);
        obstacles = new RoundObstacle[colliders.Count];
    }

    public void Simulate(float delta, in Swinging how)
    {
        seen.Visible = IsRunning;
        if (!IsRunning)
            return;
        for (var i = 0; i < obstacles.Length; i++)
            obstacles[i] = colliders[i].Obstacle;
        var place = Object.World;
        seen.Transform = Matrix4x4.CreateFromQuaternion(place.Rotation) * Matrix4x4.CreateTranslation(place.Position);
        pose.Rest(new Posture());
        pose.Swing(seen.Transform, delta, how, obstacles);
    }

    protected override void OnDestroyed() => Stage?.Picture.Remove(seen);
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
