using Engine.Audio;
using Engine.Entities;
using Pexa.Common.GameFlow;

namespace Pexa.Client.Audio;

/// <summary>The music of a level; one a world.</summary>
public struct LevelMusicFlowSnapshotComponent : IComponent
{
    /// <summary>Sounds with a parameter of this name follow the state of the match.</summary>
    public FixedString32 StateGlobalParamName;
    public LevelMusicFlowSnapshotBlob Data;
}

/// <summary><paramref name="States"/> names for each state of the match the snapshots that play; none leaves those that do.</summary>
public sealed record LevelMusicFlowSnapshotBlob(int[][] States, string[] Snapshots);

/// <summary>On the music: its snapshots, in their order.</summary>
public struct AudioSnapshotEventGroup : IBufferElement, ICleanup
{
    public EventInstance? SnapshotEvent;
}

/// <summary>Lets the music follow the match.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class AudioGameFlowStateSnapshotUpdateSystem : SystemBase
{
    int _lastApplyState = -1;
    Query left = null!,
        unprepared = null!;

    protected override void OnCreate()
    {
        Require<LevelMusicFlowSnapshotComponent>();
        Require<GameFlowData>();
        Require<SoundServiceSingletonStorage>();
        left = Query().All<AudioSnapshotEventGroup>().None<LevelMusicFlowSnapshotComponent>();
        unprepared = Query().All<LevelMusicFlowSnapshotComponent>().None<AudioSnapshotEventGroup>();
    }

    protected override void OnUpdate()
    {
        var mixer = World.Singleton<SoundServiceSingletonStorage>().Service.Mixer;
        if (!left.IsEmpty || !unprepared.IsEmpty)
            Prepare(mixer);
        var state = (int)World.Singleton<GameFlowData>().CurrentState;
        if (state != _lastApplyState)
            mixer.SetGlobalParameter(
                World.Singleton<LevelMusicFlowSnapshotComponent>().StateGlobalParamName.Text,
                _lastApplyState = state
            );
        foreach (var row in World.Query<LevelMusicFlowSnapshotComponent, AudioSnapshotEventGroup>())
        {
            var wanted = row.Get<LevelMusicFlowSnapshotComponent>().Data.States[state];
            var snapshots = row.Buffer<AudioSnapshotEventGroup>();
            for (var i = 0; wanted.Length > 0 && i < snapshots.Length; i++)
            {
                if (snapshots[i].SnapshotEvent is not { } music)
                    continue;
                var isPlaying = music.State is PlaybackState.Playing or PlaybackState.Starting;
                if (wanted.Contains(i) == isPlaying)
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
        foreach (var row in left)
        {
            Stop(row.Buffer<AudioSnapshotEventGroup>());
            commands.Remove<AudioSnapshotEventGroup>(row.Entity);
            commands.Destroy(row.Entity);
        }
        foreach (var row in unprepared)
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
