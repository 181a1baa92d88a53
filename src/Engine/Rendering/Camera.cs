using System.Numerics;

namespace Engine.Rendering;

/// <summary>A view of the scene. The camera looks along its own +Z, with +Y up.</summary>
public sealed class Camera
{
    public string Name = "Camera";
    public bool Enabled = true;
    public Vector3 Position;
    public Quaternion Rotation = Quaternion.Identity;

    /// <summary>Vertical angle of the whole view, in degrees.</summary>
    public float FieldOfView = 60;
    public float Near = 0.1f,
        Far = 500;

    /// <summary>If above 0, the view has no perspective, and this is half of its height.</summary>
    public float OrthographicSize;

    /// <summary>When set, replaces the projection that the values above describe. It is left-handed, with depth from 0
    /// to 1.</summary>
    public Matrix4x4? Projection;

    /// <summary>Cameras are drawn from the lowest depth to the highest; each covers the picture of those before
    /// it.</summary>
    public int Depth;

    /// <summary>The layers that the camera sees: bit n stands for layer n.</summary>
    public uint Layers = RenderLayers.Visible;

    /// <summary>The middle of the hero that the camera films. Other skinned bodies become see-through where they would
    /// hide that hero.</summary>
    public Vector3? Subject;

    /// <summary>Whether that hero is down. What runs over them stays solid then.</summary>
    public bool IsSubjectDown;

    /// <summary>When set, lights what this camera sees, instead of the scene's sun.</summary>
    public Sun? Sun;

    /// <summary>The texture that the camera draws into; null for the window.</summary>
    public RenderTexture? Target;

    /// <summary>The part of the target that is drawn: left, bottom, width and height, each from 0 to 1.</summary>
    public Vector4 Viewport = new(0, 0, 1, 1);

    /// <summary>Colour behind everything; null shows the sky.</summary>
    public Color? Background;

    /// <summary>Draws over the picture of the cameras before it, and clears only the depth.</summary>
    public bool IsOverlay;

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);
    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Camera Copy() => (Camera)MemberwiseClone();

    public void LookAt(Vector3 point)
    {
        var to = point - Position;
        var yaw = MathF.Atan2(to.X, to.Z);
        var pitch = -MathF.Atan2(to.Y, MathF.Sqrt(to.X * to.X + to.Z * to.Z));
        Rotation = Quaternion.CreateFromYawPitchRoll(yaw, pitch, 0);
    }

    /// <summary>Converts points of the world into the camera's space: x right, y up, z forward.</summary>
    public Matrix4x4 View =>
        Matrix4x4.CreateTranslation(-Position) * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Rotation));

    public Matrix4x4 ProjectionFor(float aspect) =>
        Projection
        ?? (
            OrthographicSize > 0
                ? Matrix4x4.CreateOrthographicLeftHanded(OrthographicSize * 2 * aspect, OrthographicSize * 2, Near, Far)
                : Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(FieldOfView * MathF.PI / 180, aspect, Near, Far)
        );

    /// <summary>Converts a point of the world into one of the picture: x and y go from 0 (left, top) to 1. z is the
    /// distance along the view, negative behind the camera.</summary>
    public Vector3 Project(Vector3 point, float aspect)
    {
        var seen = Vector3.Transform(point, View);
        var clip = Vector4.Transform(new Vector4(seen, 1), ProjectionFor(aspect));
        return new Vector3(clip.X / clip.W / 2 + 0.5f, 0.5f - clip.Y / clip.W / 2, seen.Z);
    }
}
