using Engine.Trees;
using Engine.Tweens;

namespace Pexa.Common.InterRoundScene;

/// <summary>On a hero that only acts in a scene between rounds. It has no body that moves, and no part in the simulation.</summary>
public struct StageHeroTag : IComponent;

/// <summary>On a prop that acts when the hero on a spawn point drops out, or when nobody stands there.</summary>
public struct AnimatedObject : IComponent
{
    /// <summary>The switch among the prop's animator parameters that sets it off.</summary>
    public const string Dropout = "QualificationDropout_Start";

    /// <summary>The name of that spawn point.</summary>
    public FixedString32 LinkedEntity;
}

/// <summary>An object of the level that is switched off until the winners begin to celebrate.</summary>
public struct EffectsOnScreenAppear : IBufferElement
{
    public Entity Entity;
}

/// <summary>Moves an object for the picture alone, once or for ever. An <see cref="AnimatedObject"/> waits for its switch, all
/// others for the scene to play.</summary>
public struct StageMotion() : IComponent
{
    public enum Repetition
    {
        Once,
        BackAndForth,
        Round,
    }

    /// <summary>Metres and degrees, as seen from the object at rest.</summary>
    public Vector3 Move;
    public Vector3 Turn;
    public float Seconds = 1;

    /// <summary>Below 0 it is so far on its way from the start.</summary>
    public float Delay;
    public Ease Ease = Ease.InOutSine;
    public Repetition Repeat;

    public LocalTransform Rest;
    public float Age;

    public readonly LocalTransform Pose
    {
        get
        {
            var rounds = Math.Max(0, Age - Delay) / Seconds;
            var share = Repeat switch
            {
                Repetition.Round => rounds % 1,
                Repetition.BackAndForth => Ease.At(1 - Math.Abs(1 - rounds % 2)),
                _ => Ease.At(Math.Min(rounds, 1)),
            };
            return Rest.Apply(new LocalTransform(Move * share, Euler.Zxy(Turn * (share * Euler.ToRadians))));
        }
    }
}

/// <summary>Plays an effect again and again, the way the object looks.</summary>
public struct EffectFountain : IComponent
{
    public Hash128 Effect;

    /// <summary>Seconds between two.</summary>
    public float Every;

    /// <summary>Seconds until the next.</summary>
    public float Wait;

    /// <summary>Metres to each side within which each one is placed by chance.</summary>
    public Vector3 Scatter;
}

/// <summary>A view of <c>content/views</c> whose canvas stands here in the world; the object's scale is metres a point.</summary>
public struct ViewInWorld : IComponent
{
    public FixedString64 View;
}

/// <summary>On an object that is switched off until it can stand where the local player's hero stands on the stage.</summary>
public struct OwnHeroSpotlight : IComponent;
