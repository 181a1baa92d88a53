/*
 * Turns one power value into the look of a frame. OnFrame notices a changed EffectPowerNormalized,
 * Blend mixes the two parameter sets, and ApplyEffectParameters writes the result to the material,
 * the particle emitters and the margins. While enabled, the frame draws with its own copy of the
 * material; OnDisabled puts the shared one back. Playing and stopping the particles is left to the
 * caller.
 */
namespace Pexa.Meta.Presenters.Animations;

/// <summary>
/// A flickering frame with sparks. <see cref="EffectPowerNormalized"/> blends between its calmest and its wildest
/// appearance.
/// </summary>
public sealed class HurryUpFrameEffector : SceneBehaviour
{
    /// <summary>Buffer for the blended parameters, filled anew in each frame in which the power changes.</summary>
    readonly EffectParameters _blend = new();
    /// <summary>
    /// Null after enabling; it equals no number, so the first frame applies the parameters even at
    /// power 0.
    /// </summary>
    float? _previousEffectPower;
    Material? _sharedMaterial;

    public float EffectPowerNormalized { get; set; }
    public Graphic FrameImage { get; set; } = null!;

    /// <summary>One curve for each property of the material; a property without a curve is blended linearly.</summary>
    public BlobAnimationCurve[] MaterialPropertyCurves { get; set; } = [];
    public ParticleGraphic[] ParticleSystems { get; set; } = [];

    /// <summary>Parameters at power 0.</summary>
    public EffectParameters MinEffectParameters { get; set; } = new();

    /// <summary>
    /// Parameters at power 1. They name the same material properties as <see cref="MinEffectParameters"/>, in the
    /// same order.
    /// </summary>
    public EffectParameters MaxEffectParameters { get; set; } = new();

    public void PlayParticles()
    {
        foreach (var particles in ParticleSystems)
            particles.Play();
    }

    /// <summary>
    /// Ends only the emission, unlike PlayParticles, which starts the systems as a whole.
    /// </summary>
    public void StopParticles()
    {
        foreach (var particles in ParticleSystems)
            particles.StopEmitting();
    }

    /// <summary>
    /// Reuses _blend, so a power that changes in each frame needs no new objects; the next call
    /// overwrites the result.
    /// </summary>
    public void ApplyBlendEffectParameters(float power) =>
        ApplyEffectParameters(Blend(MinEffectParameters, MaxEffectParameters, power, _blend));

    /// <summary>
    /// Blends into a new object, so the caller can keep the result while the frame goes on
    /// changing.
    /// </summary>
    public EffectParameters GetBlendEffectParameters(EffectParameters min, EffectParameters max, float power) =>
        Blend(min, max, power, new());

    public void ApplyEffectParameters(EffectParameters parameters)
    {
        // Without a material the properties are skipped, but particles and margins are still set.
        foreach (var property in parameters.MaterialPropertyValues)
            FrameImage.Material?.SetFloat(property.PropertyName, property.Value);

        // Each emitter of each system gets the same rate, speed and lifetime, whatever its recipe
        // held before.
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
        // Remembers the shared material before replacing it. The floats then go into the copy, and
        // other graphics with the same material keep their look.
        _sharedMaterial = FrameImage.Material;
        FrameImage.Material = _sharedMaterial?.Copy();
        // The fresh copy has the values of the shared material, so the present power must be
        // applied again.
        _previousEffectPower = null;
    }

    protected override void OnDisabled() => FrameImage.Material = _sharedMaterial;

    protected override void OnFrame(in FrameTime time)
    {
        // Compares just the power: edited parameters or curves show only after the power changes
        // or ApplyBlendEffectParameters is called.
        if (EffectPowerNormalized == _previousEffectPower)
            return;
        _previousEffectPower = EffectPowerNormalized;
        ApplyBlendEffectParameters(EffectPowerNormalized);
    }

    /// <summary>
    /// Fills and returns the object passed as blend, and leaves min and max unchanged. At power
    /// 0.5, emission rates of 10 and 30 give 20.
    /// </summary>
    EffectParameters Blend(EffectParameters min, EffectParameters max, float power, EffectParameters blend)
    {
        var share = Math.Clamp(power, 0, 1);
        // Allocates only when the number of properties differs, as on first use. The entries are
        // new objects, because reusing those of min would let the writes below change the minimum
        // itself.
        if (blend.MaterialPropertyValues.Length != min.MaterialPropertyValues.Length)
            blend.MaterialPropertyValues = Array.ConvertAll(
                min.MaterialPropertyValues,
                _ => new MaterialPropertyValue()
            );

        for (var i = 0; i < min.MaterialPropertyValues.Length; i++)
        {
            var hasCurve = i < MaterialPropertyCurves.Length;
            // A curve receives the raw power and only its result is clamped; without one the
            // clamped power is used. A curve value of 0.25 takes a property a quarter of the way
            // from min to max.
            var eased = hasCurve ? Math.Clamp(MaterialPropertyCurves[i].Evaluate(power), 0, 1) : share;
            var from = min.MaterialPropertyValues[i];
            blend.MaterialPropertyValues[i].PropertyName = from.PropertyName;
            // Pairs the values by index and takes the name from min, so max needs at least as many
            // entries in the same order; a shorter array throws.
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

        /// <summary>Distance between the frame and the edges of its parent.</summary>
        public float RectOffset { get; set; }
        public float ParticlesEmissionRate { get; set; }

        /// <summary>Lowest and highest start speed.</summary>
        public Vector2 ParticlesStartSpeed { get; set; }

        /// <summary>Shortest and longest lifetime.</summary>
        public Vector2 ParticlesStartLifetime { get; set; }
    }

    public sealed class MaterialPropertyValue : IOwnedData
    {
        public string PropertyName { get; set; } = "";
        public float Value { get; set; }
    }
}
