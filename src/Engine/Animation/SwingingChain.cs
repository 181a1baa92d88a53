using System.Numerics;

namespace Engine.Animation;

/// <summary>Lets the loose parts of a body, which are hair, capes and tails, swing when it moves. If this is switched
/// off or missing, they are stiff.</summary>
public struct Swinging : Entities.IComponent, Entities.IEnableable
{
    /// <summary>Simulation steps per second, and the greatest number of steps in a frame.</summary>
    public int Frequency,
        MaxSteps;
}

/// <summary>A round obstacle that swinging parts don't enter: a ball or, when its ends are apart, a capsule.</summary>
public readonly record struct RoundObstacle(Vector3 From, Vector3 To, float Radius, float EndRadius)
{
    public Vector3 PushOut(Vector3 point)
    {
        var axis = To - From;
        var share =
            axis.LengthSquared() > 1e-8f ? Math.Clamp(Vector3.Dot(point - From, axis) / axis.LengthSquared(), 0, 1) : 0;
        var middle = From + axis * share;
        var radius = float.Lerp(Radius, EndRadius, share);
        var distance = Vector3.Distance(point, middle);
        return distance >= radius || distance < 1e-5f ? point : middle + (point - middle) * (radius / distance);
    }
}

/// <summary>Three bones in a row that swing. Their joints have weight, and are pulled to where the animation wants
/// them, so they arrive late and swing past.</summary>
sealed class SwingingChain
{
    /// <summary>The number of bones.</summary>
    public const int Length = 3;

    const float Pull = 90,
        Drag = 3.2f,
        Weight = 5,
        FarthestJump = 2;

    readonly int first;
    readonly Vector3 tip;
    readonly Vector3[] positions = new Vector3[4],
        speed = new Vector3[4];
    Vector3 lastRoot;
    float time;
    bool isSet;

    SwingingChain(Skeleton skeleton, int first)
    {
        this.first = first;
        tip = skeleton.Bones[first + 2].Rest.Position;
    }

    /// <summary>Finds the chains of a skeleton. The names of their bones end in A, B and C. Chains whose bones all lie
    /// in one point are left out.</summary>
    public static SwingingChain[] Of(Skeleton skeleton) =>
        [
            .. new[] { "Hair", "Cape", "Tail" }
                .Select(name => skeleton.IndexOf(name + "A"))
                .Where(first =>
                    first >= 0
                    && first + 2 < skeleton.Count
                    && skeleton.Bones[first + 1].Rest.Position.Length() > 0.01f
                    && skeleton.Bones[first + 2].Rest.Position.Length() > 0.01f
                )
                .Select(first => new SwingingChain(skeleton, first)),
        ];

    /// <param name="bones">The bones relative to the body. Those of the chain are moved.</param>
    public void Update(
        Span<Matrix4x4> bones,
        in Matrix4x4 root,
        float delta,
        in Swinging how,
        ReadOnlySpan<RoundObstacle> obstacles
    )
    {
        Span<Vector3> wanted = stackalloc Vector3[4];
        for (var i = 0; i < 3; i++)
            wanted[i] = Vector3.Transform(bones[first + i].Translation, root);
        wanted[3] = Vector3.Transform(Vector3.Transform(tip, bones[first + 2]), root);
        if (!isSet || Vector3.DistanceSquared(wanted[0], lastRoot) > FarthestJump * FarthestJump)
        {
            wanted.CopyTo(positions);
            speed.AsSpan().Clear();
            isSet = true;
            time = 0;
        }
        // The simulation runs in steps of equal length. Time that is left over is kept for the next frame.
        var steps = 0;
        var step = 1f / Math.Max(1, how.Frequency);
        time += delta;
        while (time >= step && steps < Math.Max(1, how.MaxSteps))
        {
            time -= step;
            steps++;
        }
        time = Math.Min(time, step);
        var from = lastRoot == default ? wanted[0] : lastRoot;
        var moved = wanted[0] - from;
        lastRoot = wanted[0];
        // Part of the body's movement carries the chain along at once.
        for (var i = 1; i < 4; i++)
            positions[i] += moved * 0.55f;
        for (var s = 0; s < steps; s++)
            Step(wanted, step);
        positions[0] = wanted[0];
        // No joint may enter an obstacle, and each bone keeps its length.
        for (var i = 1; i < 4; i++)
        {
            foreach (ref readonly var obstacle in obstacles)
                positions[i] = obstacle.PushOut(positions[i]);
            var length = Vector3.Distance(wanted[i], wanted[i - 1]);
            var offset = positions[i] - positions[i - 1];
            var direction = offset.LengthSquared() > 1e-8f ? Vector3.Normalize(offset) : Vector3.UnitY;
            positions[i] = positions[i - 1] + direction * length;
        }
        // The bones are turned so that they connect the joints.
        Matrix4x4.Invert(root, out var back);
        for (var i = 0; i < 3; i++)
        {
            var turn = Turn(
                Vector3.Normalize(wanted[i + 1] - wanted[i]),
                Vector3.Normalize(positions[i + 1] - positions[i])
            );
            var world = bones[first + i] * root;
            world.Translation = Vector3.Zero;
            world *= Matrix4x4.CreateFromQuaternion(turn);
            world.Translation = positions[i];
            bones[first + i] = world * back;
        }
    }

    void Step(ReadOnlySpan<Vector3> wanted, float step)
    {
        for (var i = 1; i < 4; i++)
        {
            // Joints further out are pulled less.
            speed[i] +=
                ((wanted[i] - positions[i]) * (Pull / i) - speed[i] * Drag - Vector3.UnitY * (Weight * (i - 1) / 3))
                * step;
            positions[i] += speed[i] * step;
        }
    }

    static Quaternion Turn(Vector3 from, Vector3 to)
    {
        var cosine = Vector3.Dot(from, to);
        return cosine < -0.999f
            ? Quaternion.Identity
            : Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), 1 + cosine));
    }
}
