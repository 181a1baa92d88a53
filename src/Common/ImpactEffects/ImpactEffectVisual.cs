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
    PointLight? light;
    float age;

    public ImpactEffectPreset Preset { get; private set; }

    public static ImpactEffectVisual Create(SceneStage stage, in ImpactEffectPreset preset, int layer)
    {
        var visual = stage.Create($"[ImpactEffectVisual] {preset.Id}").Add<ImpactEffectVisual>();
        visual.Object.Layer = layer;
        visual.Preset = preset;
        if (preset.Asset.vfx?.Result is { } recipe)
            visual.particles = new ParticleSystem(stage.Picture, recipe, layer);
        visual.Restart();
        return visual;
    }

    public void Reset()
    {
        Object.Active = true;
        Restart();
    }

    void Restart()
    {
        particles?.Restart();
        age = 0;
        if (Preset.Asset.Light is not { } flash || light != null)
            return;
        light = new PointLight
        {
            Color = flash.Color,
            Range = flash.Range,
            Strength = 0,
        };
        Stage.Picture.Lights.Add(light);
    }

    void PutOut()
    {
        if (light != null)
            Stage.Picture.Lights.Remove(light);
        light = null;
    }

    public void Stop()
    {
        particles?.Stop();
        particles?.Clear();
        PutOut();
        Object.Active = false;
    }

    public void Dispose() => Object.Destroy();

    protected override void OnFrame(in FrameTime time)
    {
        particles?.Step(time.Delta, Object.World);
        if (light == null)
            return;
        age += time.Delta;
        var flash = Preset.Asset.Light!;
        light.Position = Object.World.Position;
        light.Strength = flash.Strength * Math.Max(0, 1 - age / flash.Seconds);
        if (light.Strength <= 0)
            PutOut();
    }

    // The light is gone before the object leaves its stage.
    protected override void OnDisabled() => PutOut();

    protected override void OnDestroyed() => particles?.Dispose();
}

/// <summary>On an effect: what plays it.</summary>
public sealed class ImpactEffectVisualLink(ImpactEffectVisual visual) : IComponent
{
    public ImpactEffectVisual Visual => visual;
}
