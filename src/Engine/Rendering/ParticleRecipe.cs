using System.Numerics;
using Engine.Scenes;

namespace Engine.Rendering;

/// <summary>A burst or stream of particles. Times are in seconds and lengths in metres. Pairs are the least and the
/// greatest value, and each particle gets a random value between them.</summary>
public sealed class EmitterRecipe : IOwnedData
{
    public ParticleShape Shape { get; set; } = ParticleShape.Disc;

    /// <summary>When true, particles brighten what lies behind instead of covering it.</summary>
    public bool Glows { get; set; }

    /// <summary>Number of particles that are emitted at once, at the start.</summary>
    public int Burst { get; set; }

    /// <summary>Particles per second, during <see cref="Duration"/>.</summary>
    public float Rate { get; set; }
    public float Duration { get; set; }
    public float Delay { get; set; }
    public bool Loop { get; set; }
    public Vector2 Life { get; set; } = new(0.3f, 0.5f);
    public Vector2 Size { get; set; } = new(0.1f, 0.2f);

    /// <summary>Size of a particle at the end of its life, as a share of its first size.</summary>
    public float Shrink { get; set; }
    public Vector2 Speed { get; set; } = new(1, 3);

    /// <summary>The greatest angle between a particle's direction and straight ahead, in degrees. 180 sends particles
    /// everywhere.</summary>
    public float Spread { get; set; } = 180;

    /// <summary>Particles start within this distance of the emitter.</summary>
    public float Radius { get; set; }

    /// <summary>Gravity of the particles, as a share of the world's. If it is below 0, they rise.</summary>
    public float Gravity { get; set; }

    /// <summary>The share of its speed that a particle loses per second.</summary>
    public float Drag { get; set; }

    /// <summary>The greatest turn of a particle, in degrees per second.</summary>
    public float Spin { get; set; }

    /// <summary>Each particle gets one of these colours at random.</summary>
    public Color[] Colors { get; set; } = [Color.White];

    /// <summary>When true, each particle gets a random mixture of the first and the last colour instead.</summary>
    public bool MixesColors { get; set; }

    /// <summary>Seconds until the last particle has disappeared.</summary>
    public float Length => Delay + Duration + Life.Y;
}

/// <summary>Several emitters that play together. An explosion, for example, is a flash, some smoke and a few
/// sparks.</summary>
public sealed class ParticleRecipe : IOwnedData
{
    public EmitterRecipe[] Emitters { get; set; } = [];

    public float Length => Emitters.Length == 0 ? 0 : Emitters.Max(emitter => emitter.Length);
}
