using System.Numerics;
using Engine.Hosting;
using Engine.Rendering;
using Engine.Transforms;

namespace Engine.UI;

/// <summary>Shows particles in a menu. One metre of the recipe is <see cref="Scale"/> points long; particles fly
/// upwards from the middle of the rectangle.</summary>
public class ParticleGraphic : Graphic
{
    static readonly LocalTransform Upwards = new(
        Vector3.Zero,
        Quaternion.CreateFromAxisAngle(Vector3.UnitX, -MathF.PI / 2)
    );

    ParticleRecipe recipe = new();
    ParticleSystem? system;
    bool wasEmpty = true;

    public ParticleGraphic() => CatchesPointer = false;

    /// <summary>What the particles look like. Changed values apply to particles that are emitted afterwards.</summary>
    public ParticleRecipe Recipe
    {
        get => recipe;
        set
        {
            recipe = value;
            system = null;
        }
    }

    public float Scale { get; set; } = 100;
    public bool PlaysOnEnable { get; set; } = true;

    /// <summary>Gives each particle that is emitted from now on a colour between the two.</summary>
    public void SetStartColors(Color first, Color second)
    {
        foreach (var emitter in recipe.Emitters)
        {
            emitter.Colors = [first, second];
            emitter.MixesColors = true;
        }
    }

    /// <summary>Restarts these particles, and those of all objects below.</summary>
    public void Play() => All(static particles => particles.System.Restart());

    /// <summary>Emits no more particles, here and below. Those in flight live on.</summary>
    public void StopEmitting() => All(static particles => particles.System.Stop());

    public bool IsAlive => System.IsPlaying || System.ParticleCount > 0;

    ParticleSystem System => system ??= new ParticleSystem(null, recipe);

    void All(Action<ParticleGraphic> call)
    {
        var found = new List<ParticleGraphic>();
        Object.FindAll(found);
        foreach (var particles in found)
            call(particles);
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        if (PlaysOnEnable)
            System.Restart();
    }

    protected internal override void OnFrame(in FrameTime time)
    {
        System.Step(time.UnscaledDelta, Upwards);
        if (System.ParticleCount > 0 || !wasEmpty)
            SetVerticesDirty();
        wasEmpty = System.ParticleCount == 0;
    }

    protected override void Fill(FlatMesh mesh, Rect rect)
    {
        foreach (var cloud in System.Clouds)
        foreach (ref readonly var particle in cloud.Live)
        {
            var (sin, cos) = MathF.SinCos(particle.Angle);
            var middle = rect.Center + new Vector2(particle.Position.X, particle.Position.Y) * Scale;
            var half = particle.Size * Scale / 2;
            var color = ((Color)((Vector4)particle.Color * Color)).Packed;
            var quad = mesh.Quad();
            for (var i = 0; i < 4; i++)
            {
                var corner = new Vector2(i > 1 ? 1 : -1, i is 1 or 2 ? 1 : -1);
                quad[i].Position =
                    middle + new Vector2(corner.X * cos - corner.Y * sin, corner.X * sin + corner.Y * cos) * half;
                quad[i].Inside = corner;
                quad[i].Color = color;
                quad[i].Kind = (float)FlatKind.Particle + (float)cloud.Shape;
            }
        }
    }

    protected internal override void OnCopied()
    {
        base.OnCopied();
        system = null;
    }
}
