using System.Collections;

namespace Pexa.Meta.Presenters.Animations;

/// <summary>An animation that a <see cref="SpriteSequenceGroupAnimator"/> can start.</summary>
public interface ISpriteSequence
{
    void Play();
}

/// <summary>Starts sprite sequences and other effects, all together or one after the other.</summary>
public sealed class SpriteSequenceGroupAnimator : SceneBehaviour
{
    public enum PlayMode
    {
        AllAtOnce,
        InSequence,
    }

    public SceneObject[] Players { get; set; } = [];
    public PlayMode Mode { get; set; }
    public float SequenceDelay { get; set; } = 0.05f;
    public bool EnsureActive { get; set; } = true;

    public void PlayAll()
    {
        StopRoutines();
        StartRoutine(Play());
    }

    IEnumerator Play()
    {
        foreach (var player in Players)
        {
            if (player.IsDestroyed)
                continue;
            PlayOne(player);
            if (Mode == PlayMode.InSequence)
                yield return SequenceDelay > 0 ? Seconds(SequenceDelay) : null;
        }
    }

    void PlayOne(SceneObject player)
    {
        if (EnsureActive)
        {
            player.Active = true;
            player.Get<Graphic>()?.Enabled = true;
        }
        if (player.Get<ISpriteSequence>() is { } sequence)
        {
            sequence.Play();
            return;
        }
        // Particles and other effects have no method to start them; they begin anew when they are enabled.
        player.Active = false;
        player.Active = true;
    }
}
