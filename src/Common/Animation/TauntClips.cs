namespace Pexa.Common.Animation;

/// <summary>The clips of all taunts, by taunt id. One a world.</summary>
public struct TauntClipsAnimationsData : IComponent
{
    public TauntClipsAnimationsDataBlob Clips;

    /// <summary>Which of the animator's clips a taunt replaces.</summary>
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

/// <summary>How all taunts go, by taunt id. One a world. An id that nobody knows gets the default taunt, but neither
/// its sounds nor its effect.</summary>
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
        IsKnown(id, Known(id).Duration, out duration);

    public readonly bool TryGetTauntClipDeathCardTimeStep(int id, out float timeStep) =>
        IsKnown(id, Known(id).DeathCardTimeStep, out timeStep);

    public readonly bool TryGetTauntClipLoopState(int id, out bool isLooped) =>
        IsKnown(id, Known(id).TauntIsLooped, out isLooped);

    public readonly bool TryGetTauntClipLoopPhaseStartTime(int id, out float loopPhaseStartTime) =>
        IsKnown(id, Known(id).LoopPhaseStartTime, out loopPhaseStartTime);

    public readonly bool TryGetTauntImpactEffect(int id, out ImpactEffectActionPreset effect) =>
        IsKnown(id, Known(id).ImpactEffect, out effect);

    public readonly bool GetTauntLoopState(int id) => Known(id).TauntIsLooped;

    public readonly float GetTauntDuration(int id) => Known(id).Duration;

    public readonly float GetTauntLoopPhaseStartTime(int id) => Known(id).LoopPhaseStartTime;

    public readonly float GetTauntClipDeathCardTimeStep(int id) => Known(id).DeathCardTimeStep;

    readonly bool IsKnown(int id) => (uint)id < (uint)Taunts.Taunts.Length;

    readonly TauntClipsBlobData Known(int id) => IsKnown(id) ? Taunts.Taunts[id] : Taunts.DefaultTaunt;

    readonly bool IsKnown<T>(int id, T known, out T? value)
    {
        value = IsKnown(id) ? known : default;
        return IsKnown(id);
    }
}

public sealed record TauntClipsBlob(TauntClipsBlobData DefaultTaunt, TauntClipsBlobData[] Taunts);

public class TauntClipsBlobData
{
    /// <summary>As all others hear it.</summary>
    public TauntSoundData[] GlobalSoundVersion = [];

    /// <summary>As the player hears it who plays it.</summary>
    public TauntSoundData[] LocalSoundVersion = [];
    public ImpactEffectActionPreset ImpactEffect;
    public bool TauntIsLooped;

    /// <summary>Seconds; a taunt that loops starts over from here.</summary>
    public float LoopPhaseStartTime;
    public float Duration;

    /// <summary>The moment of the taunt that a death card shows.</summary>
    public float DeathCardTimeStep;
}

public struct TauntSoundData
{
    public TauntSoundPlayMode Mode;
    public FixedString512 Path;
    public float StartOffset;
    public bool IsLooped;
}
