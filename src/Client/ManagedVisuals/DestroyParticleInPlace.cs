namespace Pexa.Client;

/// <summary>Destroys particles that come near this object.</summary>
public sealed class DestroyParticleInPlace : SceneBehaviour
{
    public ParticleSystem? Particles { get; set; }

    /// <summary>Metres from this object within which a particle is destroyed.</summary>
    public float Distance { get; set; } = 0.1f;

    /// <summary>Raised with the position of each destroyed particle, so that other effects can start there.</summary>
    public event Action<Vector3>? ParticleDied;

    protected override void OnLateFrame(in FrameTime time)
    {
        if (Particles == null)
            return;

        var target = Object.World.Position;
        foreach (var cloud in Particles.Clouds)
            for (var i = cloud.Count - 1; i >= 0; i--)
            {
                var position = cloud.Items[i].Position;
                if (Vector3.DistanceSquared(position, target) >= Distance * Distance)
                    continue;
                cloud.RemoveAt(i);
                ParticleDied?.Invoke(position);
            }
    }
}
