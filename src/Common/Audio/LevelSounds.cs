using Engine.Audio;

namespace Pexa.Common.Audio;

/// <summary>Singleton with the music of a level.</summary>
public struct LevelMusicFlowSnapshotComponent : IComponent
{
    /// <summary>Name of a global sound parameter. Its value follows the state of the match, by the state's
    /// name.</summary>
    public FixedString32 StateGlobalParamName;
    public LevelMusicFlowSnapshotBlob Data;
}

/// <summary>Says which music snapshots play in each state of the match. <paramref name="States"/> holds indices into
/// <paramref name="Snapshots"/>; an empty entry leaves the present snapshots playing.</summary>
public sealed record LevelMusicFlowSnapshotBlob(int[][] States, string[] Snapshots);

/// <summary>A looped sound that plays while its level is loaded.</summary>
public sealed class AmbientSound : IComponent
{
    public string Sound { get; init; } = "";

    /// <summary>The parameter of the sound that the ambient zones set.</summary>
    public string EventName { get; init; } = "zone";

    /// <summary>The emitter that plays the sound; null in a world without sound, such as a server's.</summary>
    public SoundEmitter? EventEmitter { get; set; }

    public void SetEvent(float value) => EventEmitter?.SetParameter(EventName, value);
}

/// <summary>A zone of the level in which the ambient sound differs. Where zones overlap, the last one counts; outside
/// all zones, the first.</summary>
public struct AmbientZone : IComponent
{
    public BoundCollider Bound;
    public float InnerValue;
    public float OuterValue;
}

/// <summary>On a collider: the material that decides how footsteps on it sound.</summary>
public struct Surface : IComponent
{
    public SurfaceType Type;
}
