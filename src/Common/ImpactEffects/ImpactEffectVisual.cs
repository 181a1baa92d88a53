using Engine.Hosting;
using Engine.Rendering;
using Engine.Scenes;

namespace Pexa.Common.ImpactEffects;

/// <summary>The scene object that shows an effect. It is pooled: <see cref="Reset"/> starts it again,
/// <see cref="Stop"/> hides it.</summary>
public sealed class ImpactEffectVisual : SceneBehaviour
{
    ParticleSystem? _particles;
    PointLight? _light;
    float _age;

    public ImpactEffectPreset Preset { get; private set; }

    public static ImpactEffectVisual Create(SceneStage stage, in ImpactEffectPreset preset, int layer)
    {
        var visual = stage.Create($"[ImpactEffectVisual] {preset.Id}").Add<ImpactEffectVisual>();
        visual.Object.Layer = layer;
        visual.Preset = preset;
        if (preset.Asset.vfx?.Result is { } recipe)
            visual._particles = new ParticleSystem(stage.Picture, recipe, layer);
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
        _particles?.Restart();
        _age = 0;
        if (Preset.Asset.Light is not { } flash || _light != null)
            return;
        _light = new PointLight
        {
            Color = flash.Color,
            Range = flash.Range,
            Strength = 0,
        };
        Stage.Picture.Lights.Add(_light);
    }

    void RemoveLight()
    {
        if (_light != null)
            Stage.Picture.Lights.Remove(_light);
        _light = null;
    }

    public void Stop()
    {
        _particles?.Stop();
        _particles?.Clear();
        RemoveLight();
        Object.Active = false;
    }

    public void Dispose() => Object.Destroy();

    protected override void OnFrame(in FrameTime time)
    {
        _particles?.Step(time.Delta, Object.World);
        if (_light == null)
            return;
        _age += time.Delta;
        var flash = Preset.Asset.Light!;
        _light.Position = Object.World.Position;
        _light.Strength = flash.Strength * Math.Max(0, 1 - _age / flash.Seconds);
        if (_light.Strength <= 0)
            RemoveLight();
    }

    // The light must be removed while the object is still on its stage.
    protected override void OnDisabled() => RemoveLight();

    protected override void OnDestroyed() => _particles?.Dispose();
}

/// <summary>On an effect: the visual that shows it.</summary>
public sealed class ImpactEffectVisualLink(ImpactEffectVisual visual) : IComponent
{
    public ImpactEffectVisual Visual => visual;
}
