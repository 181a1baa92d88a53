using Pexa.Common.Animation;
using Pexa.Common.Enums;
using Pexa.Utils.Extensions;

namespace Pexa.Client.Character;

/// <summary>Part of a character during a taunt: one of the taunt's sounds.</summary>
public struct TauntSoundsGroup : IBufferElement, ICleanup
{
    public Entity Sound;
    public int StartOffsetTicks;
    public bool IsLooped;

    /// <summary>Tick at which the sound was last due when it was started.</summary>
    public NetworkTick PlayedAt;

    public readonly bool IsPlayed => PlayedAt.IsValid;
}

/// <summary>Creates the sounds of a taunt when it begins, without starting them.</summary>
[InGroup<PresentationGroup>]
[Before<PlayCharacterTauntAudioSystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class CharacterTauntAudioInitSystem : SystemBase
{
    const string PlayModeParameter = "taunt_play_mode";

    Query _silent = null!;

    protected override void OnCreate()
    {
        Require<TauntClipsData>();
        Require<TickRate>();
        Require<SoundServiceSingletonStorage>();
        Require<CharactersSkinTypeSingletonStorage>();
        _silent = Query().All<CharacterTauntData, Skin>().Absent<TauntSoundsGroup>();
    }

    protected override void OnUpdate()
    {
        var taunts = World.Singleton<TauntClipsData>();
        using var commands = World.NewCommands();
        foreach (var row in _silent)
        {
            var taunt = row.Get<CharacterTauntData>();
            if (!taunt.StartTick.IsValid)
                continue;
            var isLocal = !row.Has<OwnedLocally>() || row.IsEnabled<OwnedLocally>();
            var sounds = isLocal
                ? taunts.GetLocalSoundVersionPaths(taunt.TauntID)
                : taunts.GetGlobalSoundVersionPaths(taunt.TauntID);
            commands.ClearBuffer<TauntSoundsGroup>(row.Entity);
            foreach (var sound in taunt.MuteSound ? [] : sounds)
                CreateSound(sound, isLocal ? TauntSoundPlayMode.MODE_2D : sound.Mode, row, commands);
        }
        commands.Playback();
    }

    void CreateSound(in TauntSoundData data, TauntSoundPlayMode mode, in Row character, CommandBuffer commands)
    {
        var mixer = World.Singleton<SoundServiceSingletonStorage>().Service.Mixer;
        if (mode == TauntSoundPlayMode.MUTE || mixer.Create(data.Path.Text) is not { } instance)
            return;
        instance.SetParameter(PlayModeParameter, (int)mode);
        World.Singleton<CharactersSkinTypeSingletonStorage>().Apply(instance, character.Get<Skin>().Id);

        var sound = commands.Create(new AudioSound { Event = instance });
        commands.Add<AudioManualDestroy>(sound);
        commands.Add<Play>(sound);
        commands.Add<Sound>(sound);
        if (mode == TauntSoundPlayMode.MODE_3D)
            commands.Add(sound, new TrackPosition { Target = character.Entity });
        var offset = TimeExtensions.TicksByRate(data.StartOffset, World.Singleton<TickRate>().SimulationTickRate);
        commands.Append(
            character.Entity,
            new TauntSoundsGroup
            {
                Sound = sound,
                StartOffsetTicks = offset,
                IsLooped = data.IsLooped,
            }
        );
    }
}

/// <summary>Starts each sound of a taunt at its tick. Looped sounds start again in each repetition of the
/// taunt.</summary>
[InGroup<PresentationGroup>]
[Before<AudioSoundPlaySystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class PlayCharacterTauntAudioSystem : SystemBase
{
    /// <summary>Ticks between two repetitions at least. A start that moves by less was corrected by the
    /// server.</summary>
    const int ShortestLoop = 15;

    protected override void OnCreate()
    {
        Require<NetworkTime>();
        Require<TauntSoundsGroup>();
    }

    protected override void OnUpdate()
    {
        if (!Query<MuteTauntSound>().IsEmpty)
            return;
        var now = World.Singleton<NetworkTime>().ServerTick;
        using var commands = World.NewCommands();
        foreach (var row in World.Query<CharacterTauntData, TauntSoundsGroup>())
        foreach (ref var sound in row.Buffer<TauntSoundsGroup>())
        {
            var moment = row.Get<CharacterTauntData>().StartTick.Add(sound.StartOffsetTicks);
            // A loop does not begin with the first tick of the taunt: what is heard before it is not repeated.
            var isRepeated = sound.IsLooped && now.TicksSince(moment) < ShortestLoop;
            var isNew = !sound.IsPlayed || isRepeated && moment.TicksSince(sound.PlayedAt) >= ShortestLoop;
            if (!moment.IsValid || moment.IsNewerThan(now) || !isNew)
                continue;
            sound.PlayedAt = moment;
            commands.Remove<Play>(sound.Sound);
        }
        commands.Playback();
    }
}

/// <summary>Destroys the sounds of a taunt that is over or whose character is gone.</summary>
[InGroup<PresentationGroup>]
[After<PlayCharacterTauntAudioSystem>]
[Before<AudioSoundPlaySystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class CharacterTauntCleanupSystem : SystemBase
{
    protected override void OnCreate() => Require<TauntSoundsGroup>();

    protected override void OnUpdate()
    {
        using var commands = World.NewCommands();
        foreach (var row in Query<TauntSoundsGroup>())
        {
            if (World.TryGet(row.Entity, out CharacterTauntData taunt) && taunt.StartTick.IsValid)
                continue;
            EndSounds(World, row.Entity, commands);
        }
        commands.Playback();
    }

    public static void EndSounds(World world, Entity character, CommandBuffer commands)
    {
        foreach (var sound in world.TryBuffer<TauntSoundsGroup>(character))
            commands.Destroy(sound.Sound);
        commands.Remove<TauntSoundsGroup>(character);
    }
}
