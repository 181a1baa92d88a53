using System.Collections;

namespace Pexa.Meta.Presenters.Animations;

/// <summary>What a <see cref="SpriteSequenceGroupAnimator"/> can start.</summary>
public interface ISpriteSequence
{
    void Play();
}

/// <summary>Starts flip-books together, or one after the other.</summary>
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
            player.Active |= EnsureActive;
            player.Get<ISpriteSequence>()?.Play();
            if (Mode == PlayMode.InSequence && SequenceDelay > 0)
                yield return Seconds(SequenceDelay);
        }
    }
}
