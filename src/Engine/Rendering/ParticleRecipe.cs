using System.Numerics;
using Engine.Scenes;

namespace Engine.Rendering;

/// <summary>A burst or stream of particles as its author writes it. Seconds and metres; pairs are [least, most], drawn anew for
/// each particle.</summary>
public sealed class EmitterRecipe : IOwnedData
{
    public ParticleShape Shape { get; set; } = ParticleShape.Disc;
    public bool Glows { get; set; }

    /// <summary>Particles at once, at the start.</summary>
    public int Burst { get; set; }

    /// <summary>Particles a second, for <see cref="Duration"/>.</summary>
    public float Rate { get; set; }
    public float Duration { get; set; }
    public float Delay { get; set; }
    public bool Loop { get; set; }
    public Vector2 Life { get; set; } = new(0.3f, 0.5f);
    public Vector2 Size { get; set; } = new(0.1f, 0.2f);

    /// <summary>Share of its size that a particle has at its end.</summary>
    public float Shrink { get; set; }
    public Vector2 Speed { get; set; } = new(1, 3);

    /// <summary>Degrees from the way ahead by which particles stray; 180 sends them everywhere.</summary>
    public float Spread { get; set; } = 180;

    /// <summary>They start within this distance.</summary>
    public float Radius { get; set; }

    /// <summary>Share of the world's gravity; below 0 they rise.</summary>
    public float Gravity { get; set; }

    /// <summary>Share of their speed that they lose in a second.</summary>
    public float Drag { get; set; }

    /// <summary>Degrees a second.</summary>
    public float Spin { get; set; }

    /// <summary>Each takes one of them; at its end a particle fades.</summary>
    public Color[] Colors { get; set; } = [Color.White];

    /// <summary>Each takes a colour somewhere between the first and the last instead.</summary>
    public bool MixesColors { get; set; }

    /// <summary>Seconds until the last particle is gone.</summary>
    public float Length => Delay + Duration + Life.Y;
}

/// <summary>Several emitters that play together: an explosion is a flash, some smoke and a few sparks.</summary>
public sealed class ParticleRecipe : IOwnedData
{
    public EmitterRecipe[] Emitters { get; set; } = [];

    public float Length => Emitters.Length == 0 ? 0 : Emitters.Max(emitter => emitter.Length);
}
