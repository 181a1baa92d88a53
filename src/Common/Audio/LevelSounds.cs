using Engine.Audio;

namespace Pexa.Common.Audio;

/// <summary>The music of a level; one a world.</summary>
public struct LevelMusicFlowSnapshotComponent : IComponent
{
    /// <summary>Sounds with a parameter of this name follow the state of the match, by the names of the states.</summary>
    public FixedString32 StateGlobalParamName;
    public LevelMusicFlowSnapshotBlob Data;
}

/// <summary><paramref name="States"/> names for each state of the match the snapshots that play; none leaves those that do.</summary>
public sealed record LevelMusicFlowSnapshotBlob(int[][] States, string[] Snapshots);

/// <summary>A loop that plays while its level is there.</summary>
public sealed class AmbientSound : IComponent
{
    public string Sound { get; init; } = "";

    /// <summary>The parameter of the sound that the zones drive.</summary>
    public string EventName { get; init; } = "zone";

    /// <summary>Null in a world that is not heard.</summary>
    public SoundEmitter? EventEmitter { get; set; }

    public void SetEvent(float value) => EventEmitter?.SetParameter(EventName, value);
}

/// <summary>A part of the level in which the ambience is another. Where zones overlap the last one counts; outside all, the first.</summary>
public struct AmbientZone : IComponent
{
    public BoundCollider Bound;
    public float InnerValue;
    public float OuterValue;
}

/// <summary>On a collider: what steps on it sound like.</summary>
public struct Surface : IComponent
{
    public SurfaceType Type;
}
