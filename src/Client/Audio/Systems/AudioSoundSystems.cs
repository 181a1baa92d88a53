/*
 * Takes a sound from request to release. AudioSoundSystem answers an entity's Sound with an
 * instance in AudioSound, AudioSoundPlaySystem starts it and marks it with Play, and
 * AudioSoundTrackPositionSystem moves it with its target. Once it has stopped,
 * AudioSoundDestroySystem destroys the entity, but AudioSound is a cleanup component and stays
 * behind until AudioCleanupSoundSystem releases the instance. The catalogue must be initialized
 * before the first request is handled, and a separate system releases what is left when the world
 * goes.
 */
using Engine.Audio;

namespace Pexa.Client.Audio;

/// <summary>
/// Runs first in its group because AudioSoundSystem reads parameter descriptions from the
/// catalogue, whose table is empty until Initialize has filled it.
/// </summary>
[InGroup<InitializationGroup>(First = true)]
[RunsIn(WorldKind.Presentation)]
public sealed class AudioSoundServiceInitializationSystem : SystemBase
{
    protected override void OnCreate() => Require<SoundServiceSingletonStorage>();

    protected override void OnUpdate()
    {
        World.Singleton<SoundServiceSingletonStorage>().Service.Initialize();
        // One run is enough, so the system switches itself off.
        Enabled = false;
    }
}

/// <summary>Creates a playable instance for every requested sound.</summary>
[InGroup<InitializationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class AudioSoundSystem : SystemBase
{
    Query _wanted = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require<SoundServiceSingletonStorage>();
        Require<Sound>();
        // Excluding AudioSound keeps an entity from getting a second instance in later updates.
        _wanted = Query().All<Sound, LocalTransform>().None<AudioSound>();
    }

    protected override void OnUpdate()
    {
        var service = World.Singleton<SoundServiceSingletonStorage>().Service;
        using var commands = World.NewCommands();
        foreach (var row in _wanted)
        {
            if (
                service.GetSoundById(row.Get<Sound>().Index) is not { } definition
                || service.Mixer.Create(definition.Name) is not { } made
            )
            {
                // An unknown index or a missing recipe ends the request. Left alone, the entity
                // would match the query again in every update.
                commands.Destroy(row.Entity);
                continue;
            }
            if (World.TryGet(row.Entity, out Volume volume))
                made.Volume = volume.Value;
            made.Position = row.Get<LocalTransform>().Position;
            commands.Add(row.Entity, new AudioSound { Event = made });
            // Appended in the order of the definition, because AudioUpdateFloatParametersSystem
            // pairs these entries with the FloatParameter values by position.
            foreach (var parameter in definition.FloatParameters)
                commands.Append(
                    row.Entity,
                    new AudioFloatParameter
                    {
                        ParameterID = service.GetFloatParameterDescription(definition, parameter).Id,
                    }
                );
        }
        commands.Playback();
    }
}

/// <summary>Releases sounds whose entities are gone or that are no longer requested.</summary>
[InGroup<InitializationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class AudioCleanupSoundSystem : SystemBase
{
    Query _left = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        // Sound disappears with its entity or when it is removed, while AudioSound stays. Both
        // cases therefore end up in this query.
        _left = Query().All<AudioSound>().None<Sound>();
    }

    protected override void OnUpdate()
    {
        if (_left.IsEmpty)
            return;
        using var commands = World.NewCommands();
        foreach (var row in _left)
        {
            row.Get<AudioSound>().Event.Stop();
            row.Get<AudioSound>().Event.Release();
            // The component goes only after the instance is released, since it holds the reference
            // to it. Destroy then also ends an entity that had merely lost its Sound.
            commands.Remove<AudioSound>(row.Entity);
            commands.Destroy(row.Entity);
        }
        commands.Playback();
    }
}

/// <summary>Stops all sounds when the world is disposed.</summary>
[InGroup<InitializationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class AudioCleanupOnDestroySoundSystem : SystemBase
{
    /// <summary>
    /// Only OnDestroy has work to do, so the system never needs an update.
    /// </summary>
    protected override void OnCreate() => Enabled = false;

    protected override void OnUpdate() { }

    protected override void OnDestroy()
    {
        // Takes in sounds that are still requested too, which AudioCleanupSoundSystem passes over.
        foreach (var row in Query<AudioSound>())
        {
            row.Get<AudioSound>().Event.Stop(allowFadeOut: false);
            row.Get<AudioSound>().Event.Release();
        }
    }
}

/// <summary>Starts sounds, but none whose entity is gone before it was due.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class AudioSoundPlaySystem : SystemBase
{
    /// <summary>Parameter with the number of things that the player's own hero has now collected in a row, each soon
    /// after the last. Beyond the parameter's range it begins again. It stays 0 for other heroes.</summary>
    const string InARowParameter = "in_a_row";
    /// <summary>
    /// Longest gap between one collected thing and the next, not the length of the whole row.
    /// </summary>
    const float SecondsInARow = 1.2f;

    Query _silent = null!;
    double _lastInARow;
    int _inARow;

    protected override void OnCreate() =>
        Require(_silent = Query().All<Sound, AudioSound>().None<Play>(), nameof(AudioSound));

    protected override void OnUpdate()
    {
        using var commands = World.NewCommands();
        foreach (var row in _silent)
        {
            var sound = row.Get<AudioSound>().Event;
            if (
                sound.Description.IndexOf(InARowParameter) is >= 0 and var index
                && World.TryGet(row.Entity, out AudioCharacterLink link)
                && World.IsEnabled<OwnedLocally>(link.CharacterEntity)
            )
            {
                // With a maximum of 3, things collected at seconds 10, 11, 12 and 13 give 1, 2, 3
                // and 1 again. The initial zeros need no special case, as both branches then give
                // 1.
                var goesOn =
                    Elapsed - _lastInARow < SecondsInARow && _inARow < sound.Description.Parameters[index].Maximum;
                _inARow = goesOn ? _inARow + 1 : 1;
                _lastInARow = Elapsed;
                // Set before Start, so the sound begins with the right number.
                sound.SetParameter(InARowParameter, _inARow);
            }
            sound.Start();
            // Takes the sound out of the query, so it is started once.
            commands.Add<Play>(row.Entity);
        }
        commands.Playback();
    }
}

[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class AudioSoundTrackPositionSystem : SystemBase
{
    protected override void OnUpdate()
    {
        foreach (var row in World.Query<TrackPosition, AudioSound>())
        {
            var target = row.Get<TrackPosition>().Target;
            // A target without a LocalTransform leaves the sound at its last position. The world
            // transform is used because a local one may be relative to a parent.
            if (World.Has<LocalTransform>(target))
                row.Get<AudioSound>().Event.Position = World.WorldTransform(target).Position;
        }
    }
}

/// <summary>Destroys sounds that have finished.</summary>
[InGroup<PresentationGroup>(Last = true)]
[RunsIn(WorldKind.Presentation)]
public sealed class AudioSoundDestroySystem : SystemBase
{
    Query _playing = null!;

    protected override void OnCreate()
    {
        Require<WorldContext>();
        // Sounds with AudioManualDestroy are left out, so they survive a stop and their maker can
        // still use them.
        Require(_playing = Query().All<Sound, AudioSound>().None<AudioManualDestroy>(), nameof(AudioSound));
    }

    protected override void OnUpdate()
    {
        using var commands = World.NewCommands();
        // Being last in the group, this check comes after AudioSoundPlaySystem has started the new
        // sounds. Destroying the entity doesn't release the instance; that is left to
        // AudioCleanupSoundSystem.
        foreach (var row in _playing)
            if (row.Get<AudioSound>().Event.State == PlaybackState.Stopped)
                commands.Destroy(row.Entity);
        commands.Playback();
    }
}
