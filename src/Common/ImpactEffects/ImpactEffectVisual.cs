using Engine.Entities;
using Engine.Hosting;
using Engine.Rendering;
using Engine.Scenes;

namespace Pexa.Common.ImpactEffects;

/// <summary>The picture of an effect. It is pooled: taken out with <see cref="Reset"/>, put back with
/// <see cref="Stop"/>.</summary>
public sealed class ImpactEffectVisual : SceneBehaviour
{
    ParticleSystem? particles;

    public ImpactEffectPreset Preset { get; private set; }

    public static ImpactEffectVisual Create(SceneStage stage, in ImpactEffectPreset preset, int layer)
    {
        var visual = stage.Create($"[ImpactEffectVisual] {preset.Id}").Add<ImpactEffectVisual>();
        visual.Object.Layer = layer;
        visual.Preset = preset;
        if (preset.Asset.vfx?.Result is { } recipe) visual.particles = new ParticleSystem(stage.Picture, recipe, layer);
        visual.particles?.Restart();
        return visual;
    }

    public void Reset()
    {
        Object.Active = true;
        particles?.Restart();
    }

    public void Stop()
    {
        particles?.Stop();
        particles?.Clear();
        Object.Active = false;
    }

    public void Dispose() => Object.Destroy();

    protected override void OnFrame(in FrameTime time) => particles?.Step(time.Delta, Object.World);
    protected override void OnDestroyed() => particles?.Dispose();
}

/// <summary>On an effect: what plays it.</summary>
public sealed class ImpactEffectVisualLink(ImpactEffectVisual visual) : IComponent
{
    public ImpactEffectVisual Visual => visual;
}
