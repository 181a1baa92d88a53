namespace Pexa.Meta.Presenters.Animations;

/// <summary>A flickering frame with sparks. One number blends between its calmest and its wildest look.</summary>
public sealed class HurryUpFrameEffector : SceneBehaviour
{
    /// <summary>Filled anew in each frame in which the power changes.</summary>
    readonly EffectParameters _blend = new();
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

    public void ApplyBlendEffectParameters(float power) =>
        ApplyEffectParameters(Blend(MinEffectParameters, MaxEffectParameters, power, _blend));

    public EffectParameters GetBlendEffectParameters(EffectParameters min, EffectParameters max, float power) =>
        Blend(min, max, power, new());

    public void ApplyEffectParameters(EffectParameters parameters)
    {
        foreach (var property in parameters.MaterialPropertyValues)
            FrameImage.Material?.SetFloat(property.PropertyName, property.Value);

        foreach (var particles in ParticleSystems)
        foreach (var emitter in particles.Recipe.Emitters)
        {
            emitter.Rate = parameters.ParticlesEmissionRate;
            emitter.Speed = parameters.ParticlesStartSpeed;
            emitter.Life = parameters.ParticlesStartLifetime;
        }
        FrameImage.Rect.Fill(new Vector4(parameters.RectOffset));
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

    EffectParameters Blend(EffectParameters min, EffectParameters max, float power, EffectParameters blend)
    {
        var share = Math.Clamp(power, 0, 1);
        if (blend.MaterialPropertyValues.Length != min.MaterialPropertyValues.Length)
            blend.MaterialPropertyValues = Array.ConvertAll(
                min.MaterialPropertyValues,
                _ => new MaterialPropertyValue()
            );

        for (var i = 0; i < min.MaterialPropertyValues.Length; i++)
        {
            var hasCurve = i < MaterialPropertyCurves.Length;
            var eased = hasCurve ? Math.Clamp(MaterialPropertyCurves[i].Evaluate(power), 0, 1) : share;
            var from = min.MaterialPropertyValues[i];
            blend.MaterialPropertyValues[i].PropertyName = from.PropertyName;
            blend.MaterialPropertyValues[i].Value = float.Lerp(from.Value, max.MaterialPropertyValues[i].Value, eased);
        }

        blend.RectOffset = float.Lerp(min.RectOffset, max.RectOffset, share);
        blend.ParticlesEmissionRate = float.Lerp(min.ParticlesEmissionRate, max.ParticlesEmissionRate, share);
        blend.ParticlesStartSpeed = Vector2.Lerp(min.ParticlesStartSpeed, max.ParticlesStartSpeed, share);
        blend.ParticlesStartLifetime = Vector2.Lerp(min.ParticlesStartLifetime, max.ParticlesStartLifetime, share);
        return blend;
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
