namespace Pexa.Meta.Presenters.Animations;

/// <summary>A flickering frame with sparks. One number blends between its calmest and its wildest look.</summary>
public sealed class HurryUpFrameEffector : SceneBehaviour
{
    float? _previousEffectPower;
    Material? _sharedMaterial;

    public float EffectPowerNormalized { get; set; }
    public Graphic FrameImage { get; set; } = null!;

    /// <summary>One for each property of the material; a property without one is blended evenly.</summary>
    public BlobAnimationCurve[] MaterialPropertyCurves { get; set; } = [];
    public ParticleGraphic[] ParticleSystems { get; set; } = [];

    /// <summary>Both name the same properties, in the same order.</summary>
    public EffectParameters MinEffectParameters { get; set; } = new();

    /// <inheritdoc cref="MinEffectParameters"/>
    public EffectParameters MaxEffectParameters { get; set; } = new();

    public void PlayParticles()
    {
        foreach (var particles in ParticleSystems)
            particles.Play();
    }

    public void StopParticles()
    {
        foreach (var particles in ParticleSystems)
            particles.StopEmitting();
    }

    public void ApplyBlendEffectParameters(float power)
    {
        var (min, max) = (MinEffectParameters, MaxEffectParameters);
        var share = Math.Clamp(power, 0, 1);
        for (var i = 0; i < min.MaterialPropertyValues.Length; i++)
        {
            var eased =
                i < MaterialPropertyCurves.Length ? Math.Clamp(MaterialPropertyCurves[i].Evaluate(power), 0, 1) : share;
            var from = min.MaterialPropertyValues[i];
            FrameImage.Material?.SetFloat(
                from.PropertyName,
                float.Lerp(from.Value, max.MaterialPropertyValues[i].Value, eased)
            );
        }

        foreach (var particles in ParticleSystems)
        foreach (var emitter in particles.Recipe.Emitters)
        {
            emitter.Rate = float.Lerp(min.ParticlesEmissionRate, max.ParticlesEmissionRate, share);
            emitter.Speed = Vector2.Lerp(min.ParticlesStartSpeed, max.ParticlesStartSpeed, share);
            emitter.Life = Vector2.Lerp(min.ParticlesStartLifetime, max.ParticlesStartLifetime, share);
        }
        FrameImage.Rect.Fill(new Vector4(float.Lerp(min.RectOffset, max.RectOffset, share)));
    }

    protected override void OnEnabled()
    {
        _sharedMaterial = FrameImage.Material;
        FrameImage.Material = _sharedMaterial?.Copy();
        _previousEffectPower = null;
    }

    protected override void OnDisabled() => FrameImage.Material = _sharedMaterial;

    protected override void OnFrame(in FrameTime time)
    {
        if (EffectPowerNormalized == _previousEffectPower)
            return;
        _previousEffectPower = EffectPowerNormalized;
        ApplyBlendEffectParameters(EffectPowerNormalized);
    }

    public sealed class EffectParameters : IOwnedData
    {
        public MaterialPropertyValue[] MaterialPropertyValues { get; set; } = [];

        /// <summary>How far the frame lies within its parent.</summary>
        public float RectOffset { get; set; }
        public float ParticlesEmissionRate { get; set; }

        /// <summary>The least and the most.</summary>
        public Vector2 ParticlesStartSpeed { get; set; }

        /// <inheritdoc cref="ParticlesStartSpeed"/>
        public Vector2 ParticlesStartLifetime { get; set; }
    }

    public sealed class MaterialPropertyValue : IOwnedData
    {
        public string PropertyName { get; set; } = "";
        public float Value { get; set; }
    }
}
