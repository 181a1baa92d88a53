using Engine.Trees;
using Engine.Tweens;

namespace Pexa.Common.InterRoundScene;

/// <summary>On a hero who only acts in a scene between rounds. The hero has no physical body, and no part in the
/// simulation.</summary>
public struct StageHeroTag : IComponent;

/// <summary>On a prop that starts to move when the hero on a spawn point drops out, or when nobody stands
/// there.</summary>
public struct AnimatedObject : IComponent
{
    /// <summary>Name of the prop's animator parameter that starts the movement.</summary>
    public const string Dropout = "QualificationDropout_Start";

    /// <summary>Name of the spawn point that the prop belongs to.</summary>
    public FixedString32 LinkedEntity;
}

/// <summary>Element of the list of level objects that stay disabled until the winners celebrate.</summary>
public struct EffectsOnScreenAppear : IBufferElement
{
    public Entity Entity;
}

/// <summary>Moves an object in the client's view only, either once or repeatedly. An <see cref="AnimatedObject"/>
/// starts to move by its animator parameter, all others start with the scene.</summary>
public struct StageMotion() : IComponent
{
    public enum Repetition
    {
        Once,
        BackAndForth,
        Round,
    }

    /// <summary>Movement in metres, and rotation in degrees, relative to the object's initial pose.</summary>
    public Vector3 Move;
    public Vector3 Turn;
    public float Seconds = 1;

    /// <summary>Seconds before the movement starts. If negative, the movement is already under way at the
    /// start.</summary>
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

/// <summary>Plays an effect repeatedly, in the direction that the object faces.</summary>
public struct EffectFountain : IComponent
{
    public Hash128 Effect;

    /// <summary>Seconds between two effects.</summary>
    public float Every;

    /// <summary>Seconds until the next effect.</summary>
    public float Wait;

    /// <summary>Maximum random offset of each effect, in metres for each axis.</summary>
    public Vector3 Scatter;
}

/// <summary>Shows a view of <c>content/views</c> at this position in the world. The object's scale is the number of
/// metres for each point of the canvas.</summary>
public struct ViewInWorld : IComponent
{
    public FixedString64 View;
}

/// <summary>On an object that marks the local player's hero on the stage. It is disabled until it has been moved to
/// that hero.</summary>
public struct OwnHeroSpotlight : IComponent;
