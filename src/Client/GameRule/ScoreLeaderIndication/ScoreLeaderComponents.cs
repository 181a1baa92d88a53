using Engine.Modeling;

namespace Pexa.Client.GameRule.ScoreLeaderIndication;

/// <summary>Singleton with the look and motion of the leader marks, read from
/// <c>content/leader-mark.json</c>.</summary>
public sealed class ScoreLeaderViewSingletonStorage : IComponent
{
    public bool ShowLeaderIndicator { get; init; }
    public BodyRecipe Look { get; init; } = new();
    public float Glow { get; init; }
    public float IndicatorScale { get; init; } = 1;

    /// <summary>Offset from the leader's feet.</summary>
    public Vector3 IndicatorTransformOffset { get; init; }

    /// <summary>Degrees by which the mark sways and metres by which it bobs. The speeds are in radians a
    /// second.</summary>
    public float RotationAmplitude { get; init; }
    public float RotationSpeed { get; init; }
    public float MoveAmplitude { get; init; }
    public float MoveSpeed { get; init; }
    public bool IgnoreYAxisWhileCameraLook { get; init; }

    /// <summary>Share of the distance to its target that the mark covers in a second.</summary>
    public float IndicatorMoveCoeff { get; init; }
    public bool MoveIndicatorImmediately { get; init; }
}

/// <summary>Singleton that lists the leader marks; there is one mark for each seat of a team.</summary>
public struct ScoreLeaderIndicatorSingleton : IComponent
{
    public const int Nobody = -1;

    public int LastTeamId;
}

public struct ScoreLeaderIndicatorsBuffer : IBufferElement
{
    public Entity Indicator;
}

/// <summary>Part of a leader mark. The transform of the mark is its position without the bobbing.</summary>
public struct ScoreLeaderIndicator : IComponent
{
    public Entity Character;
}
