namespace Pexa.Common.Animation;

/// <summary>Singleton with the animation clips of all taunts, by taunt id.</summary>
public struct TauntClipsAnimationsData : IComponent
{
    public TauntClipsAnimationsDataBlob Clips;

    /// <summary>Index of the animator's clip that a taunt replaces.</summary>
    public int TauntSlot;

    public readonly bool TryGetTauntClipHash(int id, out Hash128 clip)
    {
        var known = (uint)id < (uint)Clips.Clips.Length;
        clip = known ? Clips.Clips[id] : default;
        return known;
    }

    public readonly Hash128 GetTauntClipHash(int id) =>
        TryGetTauntClipHash(id, out var clip) ? clip : Clips.DefaultClip;
}

public sealed record TauntClipsAnimationsDataBlob(Hash128 DefaultClip, Hash128[] Clips);

/// <summary>Singleton with the durations, sounds and effects of all taunts, by taunt id. An unknown id gets the default
/// taunt, but neither its sounds nor its effect.</summary>
public struct TauntClipsData : IComponent
{
    public TauntClipsBlob Taunts;
    public bool EnableLogs;

    public readonly bool HasGlobalSoundVersionPaths(int id) => IsKnown(id);

    public readonly bool HasLocalSoundVersionPaths(int id) => IsKnown(id);

    public readonly TauntSoundData[] GetGlobalSoundVersionPaths(int id) =>
        IsKnown(id) ? Taunts.Taunts[id].GlobalSoundVersion : [];

    public readonly TauntSoundData[] GetLocalSoundVersionPaths(int id) =>
        IsKnown(id) ? Taunts.Taunts[id].LocalSoundVersion : [];

    public readonly bool TryGetTauntClipDuration(int id, out float duration) =>
        IsKnown(id, GetOrDefault(id).Duration, out duration);

    public readonly bool TryGetTauntClipDeathCardTimeStep(int id, out float timeStep) =>
        IsKnown(id, GetOrDefault(id).DeathCardTimeStep, out timeStep);

    public readonly bool TryGetTauntClipLoopState(int id, out bool isLooped) =>
        IsKnown(id, GetOrDefault(id).TauntIsLooped, out isLooped);

    public readonly bool TryGetTauntClipLoopPhaseStartTime(int id, out float loopPhaseStartTime) =>
        IsKnown(id, GetOrDefault(id).LoopPhaseStartTime, out loopPhaseStartTime);

    public readonly bool TryGetTauntImpactEffect(int id, out ImpactEffectActionPreset effect) =>
        IsKnown(id, GetOrDefault(id).ImpactEffect, out effect);

    public readonly bool GetTauntLoopState(int id) => GetOrDefault(id).TauntIsLooped;

    public readonly float GetTauntDuration(int id) => GetOrDefault(id).Duration;

    public readonly float GetTauntLoopPhaseStartTime(int id) => GetOrDefault(id).LoopPhaseStartTime;

    public readonly float GetTauntClipDeathCardTimeStep(int id) => GetOrDefault(id).DeathCardTimeStep;

    readonly bool IsKnown(int id) => (uint)id < (uint)Taunts.Taunts.Length;

    readonly TauntClipsBlobData GetOrDefault(int id) => IsKnown(id) ? Taunts.Taunts[id] : Taunts.DefaultTaunt;

    readonly bool IsKnown<T>(int id, T known, out T? value)
    {
        value = IsKnown(id) ? known : default;
        return IsKnown(id);
    }
}

public sealed record TauntClipsBlob(TauntClipsBlobData DefaultTaunt, TauntClipsBlobData[] Taunts);

public class TauntClipsBlobData
{
    /// <summary>Sounds for all players but the one who taunts.</summary>
    public TauntSoundData[] GlobalSoundVersion = [];

    /// <summary>Sounds for the player who taunts.</summary>
    public TauntSoundData[] LocalSoundVersion = [];
    public ImpactEffectActionPreset ImpactEffect;
    public bool TauntIsLooped;

    /// <summary>Time in seconds from which a looped taunt repeats.</summary>
    public float LoopPhaseStartTime;
    public float Duration;

    /// <summary>Time in seconds of the pose that a death card shows.</summary>
    public float DeathCardTimeStep;
}

public struct TauntSoundData
{
    public TauntSoundPlayMode Mode;
    public FixedString512 Path;
    public float StartOffset;
    public bool IsLooped;
}
