using Engine.Rendering;
using Pexa.Utils.Animator;

namespace Pexa.Common.Character.Skins;

/// <summary>A colour effect on a body in its authored form: a colour that fills the body, a glow along the rim, or
/// both.</summary>
public sealed class ColorFillSettings
{
    [Flags]
    public enum EffectType
    {
        None = 0,
        ColorFill = 1,
        FresnelOutline = 2,
    }

    public EffectType Type = EffectType.ColorFill;
    public Color FresnelColor = Color.White;
    public BlobAnimationCurve FresnelPower = new();
    public BlobAnimationCurve FresnelMultiplier = new();

    /// <summary>How strongly the colour shows, by the time since it began.</summary>
    public BlobAnimationCurve BlendCurve = new();

    /// <summary>Colours by time, from 0 to 1. Their alpha says how strongly they cover the body.</summary>
    public Dictionary<float, Color> FillGradient = [];
    public float BlendTime,
        LifeTime = 1;

    /// <summary>Repeats the effect for as long as the state that started it lasts.</summary>
    public bool Loop;

    public static ColorFillSingletonBlob Bake(IReadOnlyDictionary<string, ColorFillSettings> all) =>
        new()
        {
            Map = all
                .Keys.Index()
                .ToDictionary(name => (int)NameHash<ColorFillPreset>.Of(name.Item), name => name.Index),
            Array =
            [
                .. all.Select(entry =>
                    entry.Value.LifeTime > 0
                        ? entry.Value.Bake()
                        : throw new Engine.Content.ContentException(
                            $"The colour effect '{entry.Key}' needs a LifeTime above 0."
                        )
                ),
            ],
        };

    ColorFillBlob Bake() =>
        new()
        {
            Fill = Type.HasFlag(EffectType.ColorFill),
            Fresnel = Type.HasFlag(EffectType.FresnelOutline),
            LoopCurveInStateByLifetime = Loop,
            LifeTime = LifeTime,
            BlendTime = BlendTime,
            FillData = new ColorFillData
            {
                BlendCurve = BlendCurve,
                FillGradient = new GradientBlob(
                    [.. FillGradient.Select(key => new GradientColorKey(key.Value, key.Key))],
                    [.. FillGradient.Select(key => new GradientAlphaKey(key.Value.A, key.Key))]
                ),
            },
            FresnelData = new ColorFresnelData
            {
                FresnelColor = FresnelColor,
                FresnelPower = FresnelPower,
                FresnelMultiplier = FresnelMultiplier,
            },
        };
}
