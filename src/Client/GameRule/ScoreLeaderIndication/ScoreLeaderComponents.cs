using Engine.Modeling;

namespace Pexa.Client.GameRule.ScoreLeaderIndication;

/// <summary>How the mark over the leaders looks and moves, as <c>content/leader-mark.json</c> says. One a world that is seen.</summary>
public sealed class ScoreLeaderViewSingletonStorage : IComponent
{
    public bool ShowLeaderIndicator { get; init; }
    public BodyRecipe Look { get; init; } = new();
    public float Glow { get; init; }
    public float IndicatorScale { get; init; } = 1;

    /// <summary>Metres. Nearer to the camera the mark shrinks, so that it never blocks the view.</summary>
    public float FullSizeFrom { get; init; } = 6;

    /// <summary>From the top of the head.</summary>
    public Vector3 IndicatorTransformOffset { get; init; }

    /// <summary>Degrees of sway and metres of bobbing; their speeds are in radians a second.</summary>
    public float RotationAmplitude { get; init; }
    public float RotationSpeed { get; init; }
    public float MoveAmplitude { get; init; }
    public float MoveSpeed { get; init; }
    public bool IgnoreYAxisWhileCameraLook { get; init; }

    /// <summary>Share of the way to its place that the mark would cover in a second.</summary>
    public float IndicatorMoveCoeff { get; init; }
    public bool MoveIndicatorImmediately { get; init; }
}

/// <summary>One a world; it carries the list of marks, one for each seat of a team.</summary>
public struct ScoreLeaderIndicatorSingleton : IComponent
{
    public const int Nobody = -1;

    public int LastTeamId;
}

public struct ScoreLeaderIndicatorsBuffer : IBufferElement
{
    public Entity Indicator;
}

/// <summary>On a mark. Its transform says where it hovers, without the bobbing.</summary>
public struct ScoreLeaderIndicator : IComponent
{
    public Entity Character;
}
