using System.Numerics;

namespace Engine.Rendering;

/// <summary>A view of the scene. Looks along its own +Z, with +Y up.</summary>
public sealed class Camera
{
    public string Name = "Camera";
    public bool Enabled = true;
    public Vector3 Position;
    public Quaternion Rotation = Quaternion.Identity;

    /// <summary>Whole vertical angle in degrees.</summary>
    public float FieldOfView = 60;
    public float Near = 0.1f,
        Far = 500;

    /// <summary>When above 0: half the height of a view without perspective.</summary>
    public float OrthographicSize;

    /// <summary>Replaces the projection that follows from the values above. Left-handed, depth 0 to 1.</summary>
    public Matrix4x4? Projection;

    /// <summary>Cameras draw from the lowest to the highest; each covers what was drawn before it.</summary>
    public int Depth;

    /// <summary>Bit n shows layer n.</summary>
    public uint Layers = RenderLayers.Visible;

    /// <summary>The middle of whom it films. Other skinned bodies are seen through where they would cover him.</summary>
    public Vector3? Subject;

    /// <summary>Lights what this camera sees, in place of the scene's sun.</summary>
    public Sun? Sun;

    /// <summary>Draws into this instead of the window.</summary>
    public RenderTexture? Target;

    /// <summary>Part of the target: left, bottom, width, height, each 0 to 1.</summary>
    public Vector4 Viewport = new(0, 0, 1, 1);

    /// <summary>What is behind everything; null shows the sky.</summary>
    public Color? Background;

    /// <summary>Keeps the picture of the cameras before it and clears only the depth.</summary>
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

    /// <summary>From the world into the camera's space: x right, y up, z forward.</summary>
    public Matrix4x4 View =>
        Matrix4x4.CreateTranslation(-Position) * Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Rotation));

    public Matrix4x4 ProjectionFor(float aspect) =>
        Projection
        ?? (
            OrthographicSize > 0
                ? Matrix4x4.CreateOrthographicLeftHanded(OrthographicSize * 2 * aspect, OrthographicSize * 2, Near, Far)
                : Matrix4x4.CreatePerspectiveFieldOfViewLeftHanded(FieldOfView * MathF.PI / 180, aspect, Near, Far)
        );

    /// <summary>Where a point shows: x and y from 0 (left, top) to 1, z the distance along the view, negative behind the camera.</summary>
    public Vector3 Project(Vector3 point, float aspect)
    {
        var seen = Vector3.Transform(point, View);
        var clip = Vector4.Transform(new Vector4(seen, 1), ProjectionFor(aspect));
        return new Vector3(clip.X / clip.W / 2 + 0.5f, 0.5f - clip.Y / clip.W / 2, seen.Z);
    }
}
