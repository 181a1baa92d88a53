using Engine.Rendering;
using Pexa.Utils.Animator;

namespace Pexa.Common.Character.Skins;

/// <summary>A colour effect on a body as it is authored: what it fills the body with, and what it adds along the rim.</summary>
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

    /// <summary>How the colour comes in.</summary>
    public BlobAnimationCurve BlendCurve = new();

    /// <summary>Colours by time, 0 to 1; their alpha is how much of the body they cover.</summary>
    public Dictionary<float, Color> FillGradient = [];
    public float BlendTime,
        LifeTime = 1;

    /// <summary>Over and over, while the state lasts that began it.</summary>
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
