/*
 * Stores the span of ticks in which a character is frozen by a hit, and tells from a given tick
 * whether the freeze is in force.
 */
namespace Pexa.Common.Character;

/// <summary>The short freeze that gives a hit its weight.</summary>
[Sync]
public struct CharacterHitStopComponent : IComponent
{
    [Sync]
    public NetworkTick BeginTick;

    [Sync]
    public NetworkTick EndTick;

    [Sync]
    public int StartOffset;

    [Sync]
    public int HitStopPresetID;

    [Sync(Quantization = 1000)]
    public Vector3 VelocityAtStart;

    [Sync]
    public bool NullifySpeedForDuration;

    /// <summary>
    /// Both ends count: from tick 100 to 105 the stop covers six ticks. An invalid begin or end
    /// means no stop.
    /// </summary>
    public readonly bool HasHitStop(NetworkTick currentTick) =>
        BeginTick.IsValid
        && EndTick.IsValid
        && BeginTick.Index <= currentTick.Index
        && currentTick.Index <= EndTick.Index;

    /// <summary>
    /// The comparison is strict: with BeginTick 100 and StartOffset 2, this first holds at tick
    /// 103, provided the stop lasts that long.
    /// </summary>
    public readonly bool TimeToPlayHitStop(NetworkTick currentTick) =>
        HasHitStop(currentTick) && currentTick.TicksSince(BeginTick) > StartOffset;
}
