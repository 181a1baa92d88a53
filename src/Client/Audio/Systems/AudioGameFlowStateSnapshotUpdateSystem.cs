/*
 * Keeps a level's music in step with the state of the match, through a global mixer parameter and
 * a set of snapshot instances. Each update first lets Prepare clear up buffers whose level
 * component is gone and create instances for new ones. It then sends the state's name if it has
 * changed, and starts or stops the instances until they match the list for that state. The lists
 * refer to snapshots by their position in the buffer.
 */
using Engine.Audio;
using Pexa.Common.Audio;

namespace Pexa.Client.Audio;

/// <summary>Part of the level's music: an instance of one of its snapshots, in their order.</summary>
public struct AudioSnapshotEventGroup : IBufferElement, ICleanup
{
    /// <summary>
    /// Null if the mixer made no instance for the path. The entry is kept even so, because removing
    /// it would shift the positions of those after it.
    /// </summary>
    public EventInstance? SnapshotEvent;
}

/// <summary>Changes the music with the state of the match.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class AudioGameFlowStateSnapshotUpdateSystem : SystemBase
{
    /// <summary>
    /// Null before the first update, so the first state differs from it and is sent whatever it is.
    /// </summary>
    GameFlowState? _lastApplyState;
    Query _left = null!,
        _unprepared = null!;

    protected override void OnCreate()
    {
        Require<LevelMusicFlowSnapshotComponent>();
        Require<GameFlowData>();
        Require<SoundServiceSingletonStorage>();
        // The buffer is a cleanup component and outlives the entity's ordinary ones, so finding it
        // alone means that the level's music is over.
        _left = Query().All<AudioSnapshotEventGroup>().None<LevelMusicFlowSnapshotComponent>();
        _unprepared = Query().All<LevelMusicFlowSnapshotComponent>().None<AudioSnapshotEventGroup>();
    }

    protected override void OnUpdate()
    {
        var mixer = World.Singleton<SoundServiceSingletonStorage>().Service.Mixer;
        if (!_left.IsEmpty || !_unprepared.IsEmpty)
            Prepare(mixer);

        var state = World.Singleton<GameFlowData>().CurrentState;
        if (state != _lastApplyState)
            mixer.SetGlobalParameter(
                World.Singleton<LevelMusicFlowSnapshotComponent>().StateGlobalParamName.Text,
                state.ToString()
            );
        _lastApplyState = state;
        foreach (var row in World.Query<LevelMusicFlowSnapshotComponent, AudioSnapshotEventGroup>())
        {
            var wantedSnapshots = row.Get<LevelMusicFlowSnapshotComponent>().Data.States[(int)state];
            var snapshots = row.Buffer<AudioSnapshotEventGroup>();
            // A state with an empty list leaves the music as it is. If the list is [0, 2] and
            // there are three snapshots, 1 is stopped if it plays, and 0 and 2 are started unless
            // they already play.
            for (var i = 0; wantedSnapshots.Length > 0 && i < snapshots.Length; i++)
            {
                if (snapshots[i].SnapshotEvent is not { } music)
                    continue;
                var isPlaying = music.State is PlaybackState.Playing or PlaybackState.Starting;
                if (wantedSnapshots.Contains(i) == isPlaying)
                    continue;
                if (isPlaying)
                    music.Stop();
                else
                    music.Start();
            }
        }
    }

    void Prepare(SoundMixer mixer)
    {
        using var commands = World.NewCommands();
        foreach (var row in _left)
        {
            Stop(row.Buffer<AudioSnapshotEventGroup>());
            // The entity can't go completely while it holds a cleanup buffer, so the buffer is
            // removed before the entity is destroyed.
            commands.Remove<AudioSnapshotEventGroup>(row.Entity);
            commands.Destroy(row.Entity);
        }
        foreach (var row in _unprepared)
        foreach (var path in row.Get<LevelMusicFlowSnapshotComponent>().Data.Snapshots)
            commands.Append(row.Entity, new AudioSnapshotEventGroup { SnapshotEvent = mixer.Create(path) });
        commands.Playback();
    }

    static void Stop(DynamicBuffer<AudioSnapshotEventGroup> snapshots)
    {
        foreach (ref var snapshot in snapshots)
            snapshot.SnapshotEvent?.Stop(allowFadeOut: false);
    }

    protected override void OnDestroy()
    {
        foreach (var row in Query<AudioSnapshotEventGroup>())
            Stop(row.Buffer<AudioSnapshotEventGroup>());
    }
}
