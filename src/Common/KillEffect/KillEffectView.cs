using Engine.Hosting;
using Engine.Rendering;
using Engine.Scenes;
using Pexa.Utils.Animator;

namespace Pexa.Common.KillEffect.Components;

/// <summary>Singleton with the settings of the kill effect: the victim dissolves, and particles fly from there to the
/// killer.</summary>
public sealed class KillEffectSingletonData : IComponent
{
    /// <summary>Template of the particles; it carries a <see cref="KillEffectHelper"/>.</summary>
    public SceneObject? KillEffectObject { get; set; }
    public float SpawnVerticalOffset { get; set; }

    /// <summary>How much of the victim has dissolved, by the seconds since the kill.</summary>
    public BlobAnimationCurve DissolveCurve { get; set; }
    public ImpactEffectActionPreset PlayerKillsEffect { get; set; }
    public ImpactEffectActionPreset PlayerGotIncomeEffect { get; set; }
    public ImpactEffectActionPreset PlayerDeathEffect { get; set; }
    public ImpactEffectActionPreset OtherPlayerKillsEffect { get; set; }
}

/// <summary>A kill effect that is being shown.</summary>
public sealed class KillEffectComponent(Entity source, Entity target, KillEffectHelper helper, float duration)
    : IComponent
{
    public bool Initialized { get; set; } = true;
    public float Duration => duration;

    /// <summary>The victim.</summary>
    public Entity Source => source;

    /// <summary>The killer.</summary>
    public Entity Target => target;
    public KillEffectHelper KillEffectHelper => helper;
    public float DissolveValue { get; set; }
    public float DamageFlashValue { get; set; }
}

/// <summary>Particles that are attracted to a point.</summary>
public sealed class KillEffectHelper : SceneBehaviour
{
    ParticleSystem? _particles;

    public ParticleRecipe Recipe { get; set; } = new();
    public int ParticleCount => _particles?.ParticleCount ?? 0;

    public void UpdateTargetPosition(Vector3 position)
    {
        if (_particles != null)
            _particles.Attractor = position;
    }

    public void Restart() => (_particles ??= new ParticleSystem(Stage.Picture, Recipe, Object.Layer)).Restart();

    protected override void OnFrame(in FrameTime time) => _particles?.Step(time.Delta, Object.World);

    protected override void OnDisabled() => _particles?.Clear();

    protected override void OnDestroyed() => _particles?.Dispose();
}
