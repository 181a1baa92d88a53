/*
 * Simulates a recipe's particles on the CPU, with one cloud per emitter. A new system is idle
 * until Restart sets the clock to 0; from then on, each Step moves the particles in flight, emits
 * new ones, and then advances the clock. Clouds, pending counts and the recipe's emitters share
 * one index, so the recipe must keep its number of emitters. With a scene, the clouds are in its
 * particle list from construction to Dispose.
 */
using System.Numerics;
using Engine.Maths;
using Engine.Transforms;

namespace Engine.Rendering;

/// <summary>Plays a <see cref="ParticleRecipe"/>. Its owner calls <see cref="Step"/> once per frame, which costs next
/// to nothing when nothing is playing.</summary>
public sealed class ParticleSystem : IDisposable
{
    const float Gravity = 9.81f;

    readonly RenderScene? scene;
    readonly ParticleRecipe recipe;
    readonly ParticleCloud[] clouds;

    /// <summary>Particles that each emitter still has to emit. The fraction is kept for the next frame.</summary>
    readonly float[] pending;
    /// <summary>
    /// The fixed seed makes systems with equal recipes and steps play alike. Restart does not reset
    /// it.
    /// </summary>
    XorShift random = new(0x2545F491);
    float time;

    /// <param name="scene">The scene that shows the particles. When null, the owner draws <see cref="Clouds"/>.</param>
    public ParticleSystem(RenderScene? scene, ParticleRecipe recipe, int layer = 0)
    {
        this.scene = scene;
        this.recipe = recipe;
        clouds =
        [
            .. recipe.Emitters.Select(emitter => new ParticleCloud
            {
                Shape = emitter.Shape,
                Glows = emitter.Glows,
                Layer = layer,
            }),
        ];
        pending = new float[clouds.Length];
        scene?.Particles.AddRange(clouds);
    }

    public ReadOnlySpan<ParticleCloud> Clouds => clouds;

    public bool IsPlaying { get; private set; }

    /// <summary>The point that particles are pulled to; null for none.</summary>
    public Vector3? Attractor { get; set; }

    /// <summary>How strongly particles are pulled, in metres per second squared.</summary>
    public float Attraction { get; set; } = 30;

    public int ParticleCount
    {
        get
        {
            var count = 0;
            foreach (var cloud in clouds)
                count += cloud.Count;
            return count;
        }
    }

    /// <summary>Removes all particles, and plays from the start.</summary>
    public void Restart()
    {
        Clear();
        time = 0;
        IsPlaying = true;
    }

    /// <summary>Emits no more particles. Those in flight live on.</summary>
    public void Stop() => IsPlaying = false;

    public void Clear()
    {
        foreach (var cloud in clouds)
            cloud.Count = 0;
        Array.Clear(pending);
    }

    public void Step(float delta, in LocalTransform transform)
    {
        for (var i = 0; i < clouds.Length; i++)
        {
            var emitter = recipe.Emitters[i];
            // Moving comes before emitting, so that a new particle is first seen where it starts,
            // not one step further.
            Move(clouds[i], emitter, delta);
            if (IsPlaying)
                Emit(clouds[i], emitter, ref pending[i], delta, transform);
        }
        time += delta;
    }

    public void Dispose()
    {
        foreach (var cloud in clouds)
            scene?.Particles.Remove(cloud);
    }

    /// <summary>
    /// Adds what is due in this step to the pending count, and emits whole particles from it. The
    /// rest stays in the array through the reference: at a rate of 30 and 60 steps per second, the
    /// count grows by 0.5, which gives a particle every second step.
    /// </summary>
    void Emit(ParticleCloud cloud, EmitterRecipe emitter, ref float pending, float delta, in LocalTransform transform)
    {
        var from = time - emitter.Delay;
        if (from + delta <= 0)
            return;
        // Only the step that crosses the end of the delay adds the burst. Without a delay and with
        // steps of 0.1 s, from is 0 in the first step and 0.1 in the second, which adds none.
        if (from <= 0 && from + delta > 0)
            pending += emitter.Burst;
        // Loop lifts the limit of Duration for the stream, but does not repeat the burst.
        if (emitter.Loop || from < emitter.Duration)
            pending += emitter.Rate * delta;
        for (; pending >= 1; pending--)
            Add(cloud, emitter, transform);
    }

    void Add(ParticleCloud cloud, EmitterRecipe emitter, in LocalTransform transform)
    {
        var (sin, cos) = MathF.SinCos(random.NextFloat(0, MathF.Tau));
        // Without the root, directions would crowd around straight ahead, the local z axis. At a
        // spread of 180, a random 0.25 gives half of it, 90 degrees, so along is 0 and across is
        // 1.
        var along = MathF.Cos(emitter.Spread * Euler.ToRadians * MathF.Sqrt(random.NextFloat()));
        var across = MathF.Sqrt(MathF.Max(0, 1 - along * along));
        var direction = transform.TransformDirection(new Vector3(cos * across, sin * across, along));
        ref var particle = ref cloud.Add();
        particle.Position = transform.Position + direction * (emitter.Radius * random.NextFloat() * transform.Scale);
        particle.Velocity = direction * (random.NextFloat(emitter.Speed.X, emitter.Speed.Y) * transform.Scale);
        particle.Life = random.NextFloat(emitter.Life.X, emitter.Life.Y);
        particle.StartSize = particle.Size = random.NextFloat(emitter.Size.X, emitter.Size.Y) * transform.Scale;
        particle.Angle = emitter.Shape == ParticleShape.Ghost ? 0 : random.NextFloat(0, MathF.Tau);
        particle.Spin = emitter.Spin * Euler.ToRadians * random.NextFloat(-1, 1);
        particle.Seed = random.Next();
        particle.Color = emitter.MixesColors
            ? Color.Lerp(emitter.Colors[0], emitter.Colors[^1], random.NextFloat())
            : emitter.Colors[random.NextInt(emitter.Colors.Length)];
        // Move scales this first alpha in each step; scaling the current one would make the fade
        // compound.
        particle.StartAlpha = particle.Color.A;
    }

    void Move(ParticleCloud cloud, EmitterRecipe emitter, float delta)
    {
        // Not below 0, so that a long step stops a particle instead of turning it back: a drag of
        // 2 leaves half the speed after a step of 0.25 s.
        var kept = MathF.Max(0, 1 - emitter.Drag * delta);
        // Runs backwards, since a removal may put another particle into slot i, and that one has
        // been handled already.
        for (var i = cloud.Count - 1; i >= 0; i--)
        {
            ref var particle = ref cloud.Items[i];
            particle.Age += delta;
            if (particle.Age >= particle.Life)
            {
                cloud.RemoveAt(i);
                continue;
            }
            particle.Velocity = particle.Velocity * kept - new Vector3(0, Gravity * emitter.Gravity * delta, 0);
            if (Attractor is { } target)
                particle.Velocity += (target - particle.Position).NormalizeOrZero() * (Attraction * delta);
            particle.Position += particle.Velocity * delta;
            particle.Angle += particle.Spin * delta;
            // Age is below Life here, so a Life of 0 never gets to this division. With a Shrink of
            // 0.5, a share of 0.5 gives 0.75 of the first size.
            var share = particle.Age / particle.Life;
            particle.Size = particle.StartSize * (1 + (emitter.Shrink - 1) * share);
            // Particles fade out during the last third of their life.
            particle.Color = particle.Color.WithAlpha(particle.StartAlpha * MathF.Min(1, (1 - share) * 3));
        }
    }
}
