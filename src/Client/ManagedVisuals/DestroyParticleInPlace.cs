namespace Pexa.Client;

/// <summary>Ends the particles that reach this object, as those do that are drawn to it.</summary>
public sealed class DestroyParticleInPlace : SceneBehaviour
{
    public ParticleSystem? Particles { get; set; }

    /// <summary>Metres.</summary>
    public float Distance { get; set; } = 0.1f;

    /// <summary>With the place of each, for what is to burst out of it.</summary>
    public event Action<Vector3>? ParticleDied;

    protected override void OnLateFrame(in FrameTime time)
    {
        if (Particles == null)
            return;

        var here = Object.World.Position;
        foreach (var cloud in Particles.Clouds)
            for (var i = cloud.Count - 1; i >= 0; i--)
            {
                var position = cloud.Items[i].Position;
                if (Vector3.DistanceSquared(position, here) >= Distance * Distance)
                    continue;
                cloud.RemoveAt(i);
                ParticleDied?.Invoke(position);
            }
    }
}
