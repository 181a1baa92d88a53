using System.Numerics;

namespace Engine.Animation;

/// <summary>How the loose ends of a body, hair, capes and tails, follow it. Switched off, or missing, they are stiff.</summary>
public struct Swinging : Entities.IComponent, Entities.IEnableable
{
    /// <summary>Steps a second, and how many of them a frame may take at most.</summary>
    public int Frequency,
        MaxSteps;
}

/// <summary>A round thing that nothing swings into: a ball, or a capsule when its ends lie apart.</summary>
public readonly record struct RoundObstacle(Vector3 From, Vector3 To, float Radius, float EndRadius)
{
    public Vector3 PushOut(Vector3 point)
    {
        var way = To - From;
        var share =
            way.LengthSquared() > 1e-8f ? Math.Clamp(Vector3.Dot(point - From, way) / way.LengthSquared(), 0, 1) : 0;
        var middle = From + way * share;
        var radius = float.Lerp(Radius, EndRadius, share);
        var distance = Vector3.Distance(point, middle);
        return distance >= radius || distance < 1e-5f ? point : middle + (point - middle) * (radius / distance);
    }
}

/// <summary>Three bones in a row whose joints have a weight of their own: drawn back to where the animation wants them, they come
/// late and swing past.</summary>
sealed class SwingingChain
{
    /// <summary>Bones.</summary>
    public const int Length = 3;

    const float Pull = 90,
        Drag = 3.2f,
        Weight = 5,
        FarthestJump = 2;

    readonly int first;
    readonly Vector3 tip;
    readonly Vector3[] at = new Vector3[4],
        speed = new Vector3[4];
    Vector3 last;
    float time;
    bool isSet;

    SwingingChain(Skeleton skeleton, int first)
    {
        this.first = first;
        tip = skeleton.Bones[first + 2].Rest.Position;
    }

    /// <summary>The chains of a skeleton: bones named alike but for an A, B and C at their ends, at places of their own.</summary>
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

    /// <param name="bones">Seen from the body; those of the chain are moved.</param>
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
        if (!isSet || Vector3.DistanceSquared(wanted[0], last) > FarthestJump * FarthestJump)
        {
            wanted.CopyTo(at);
            speed.AsSpan().Clear();
            isSet = true;
            time = 0;
        }
        // What the body did in this frame is spread over the steps of the chain.
        var steps = 0;
        var step = 1f / Math.Max(1, how.Frequency);
        for (time += delta; time >= step && steps < Math.Max(1, how.MaxSteps); time -= step, steps++)
            ;
        time = Math.Min(time, step);
        var from = last == default ? wanted[0] : last;
        var moved = wanted[0] - from;
        last = wanted[0];
        for (var i = 1; i < 4; i++)
            at[i] += moved * 0.55f; // air carries part of it along
        for (var s = 0; s < steps; s++)
            Step(wanted, step);
        at[0] = wanted[0];
        for (var i = 1; i < 4; i++)
        {
            foreach (ref readonly var obstacle in obstacles)
                at[i] = obstacle.PushOut(at[i]);
            var length = Vector3.Distance(wanted[i], wanted[i - 1]);
            var way = at[i] - at[i - 1];
            at[i] = at[i - 1] + (way.LengthSquared() > 1e-8f ? Vector3.Normalize(way) : Vector3.UnitY) * length;
        }
        Matrix4x4.Invert(root, out var back);
        for (var i = 0; i < 3; i++)
        {
            var turn = Turn(Vector3.Normalize(wanted[i + 1] - wanted[i]), Vector3.Normalize(at[i + 1] - at[i]));
            var world = bones[first + i] * root;
            world.Translation = Vector3.Zero;
            world *= Matrix4x4.CreateFromQuaternion(turn);
            world.Translation = at[i];
            bones[first + i] = world * back;
        }
    }

    void Step(ReadOnlySpan<Vector3> wanted, float step)
    {
        for (var i = 1; i < 4; i++)
        {
            // The farther out, the looser.
            speed[i] +=
                ((wanted[i] - at[i]) * (Pull / i) - speed[i] * Drag - Vector3.UnitY * (Weight * (i - 1) / 3)) * step;
            at[i] += speed[i] * step;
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
