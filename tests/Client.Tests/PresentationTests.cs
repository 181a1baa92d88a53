using System.Numerics;
using Engine.Audio;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Netcode;
using Engine.Rendering;
using Engine.Scenes;
using Engine.Transforms;
using Engine.UI;
using Pexa.Client;
using Pexa.Client.Audio;
using Pexa.Client.Input;
using Pexa.Common;
using Pexa.Common.Character;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Enums;
using Pexa.Common.GameFlow;
using Pexa.Common.ImpactEffects;
using Pexa.Common.KillEffect.Components;
using Pexa.Common.LevelManagement.Bounds;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.Match;
using Pexa.Local;
using Xunit;

namespace Pexa.Tests;

/// <summary>Tests a match with everything that shows it, but without a window.</summary>
public sealed class PresentationTests : IDisposable
{
    static readonly ContentFolder Folder = ContentFolder.Find(null);
    static readonly MatchContent Content = new(Folder);

    readonly RenderScene _picture = new();
    readonly SoundMixer _sound = new();
    readonly SceneStage _scene;
    readonly LocalMatch _match;
    readonly GameHost _host = new() { Strict = true };
    readonly UserInterface _ui;

    public PresentationTests()
    {
        var devices = new Engine.Input.InputDevices();
        _sound.Load(Folder);
        _ui = new UserInterface(_picture, devices, Folder);
        _scene = new SceneStage(_picture) { Strict = true };
        CoreMatchScene.Build(_scene, new PexaInputControls(devices));
        _match = new LocalMatch(Content, "toybox", 3, true, scene: _scene);
        _match.World.Create(new RenderSceneLink(_picture));
        MatchPresentation.AddTo(_match.World, Content, _sound);
        _host.Add(_scene);
        _host.Add(_match.World);
        Until(() => _match.World.HasSingleton<WorldContext>() && !Heroes.IsEmpty, 600);

        // Particles load on a worker, which frames that take no real time would outrun.
        foreach (ref var preset in World.SingletonBuffer<ImpactEffectPreset>())
            preset.Asset.vfx?.Wait();
    }

    World World => _match.World;
    Query Heroes => World.Query<CharacterTag, HasKillEffect>();

    public void Dispose()
    {
        _match.Dispose();
        _scene.Clear();
        _ui.Dispose();
        _host.Dispose();
    }

    void Until(Func<bool> isSo, int frames)
    {
        for (var i = 0; i < frames && !isSo(); i++)
            Run();
        Assert.True(isSo());
    }

    void Run()
    {
        _host.RunFrame(1f / 60);
        _sound.Advance(1f / 60);
        _picture.EndFrame(1f / 60);
    }

    int Playing(string path)
    {
        var count = 0;
        foreach (var row in World.Query<AudioSound>())
            if (row.Get<AudioSound>().Event.Description.Path == path)
                count++;
        return count;
    }

    [Fact]
    public void An_effect_is_seen_and_heard_and_then_put_away()
    {
        World.Create(
            new ImpactEffectCreateRequest
            {
                EffectPresetId = Hash128.Of("Zap"),
                Start = World.Singleton<WorldContext>().CurrentTick,
                Position = new Vector3(0, 50, 0),
                Rotation = Quaternion.Identity,
            }
        );
        Until(() => Playing("toys/zap") == 1, 10);
        Assert.Contains(_picture.Particles, cloud => cloud.Count > 0 && cloud.Items[0].Position.Y > 45);
        Assert.Contains(_picture.Lights, light => light.Position.Y > 45);
        Until(() => Playing("toys/zap") == 0, 120);
        Until(() => _picture.Particles.All(cloud => cloud.Count == 0 || cloud.Items[0].Position.Y < 45), 120);
        Assert.DoesNotContain(_picture.Lights, light => light.Position.Y > 45);
    }

    [Fact]
    public void A_frame_in_which_nothing_begins_allocates_nothing()
    {
        Until(() => _match.State == GameFlowState.Play, 1500);
        var least = long.MaxValue;
        for (var frame = 0; frame < 420; frame++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            Run();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        Assert.Equal(0, least);
    }

    [Fact]
    public void A_slam_shows_outlines_near_it_for_a_while()
    {
        World.Create(
            new ImpactEffectCreateRequest
            {
                EffectPresetId = Hash128.Of("Slam"),
                Start = World.Singleton<WorldContext>().CurrentTick,
                Position = new Vector3(0, 50, 0),
            }
        );
        var areas = World.Query<AreaOutlineZone>();
        Until(() => !areas.IsEmpty, 10);
        Assert.True(World.Get<AreaOutlineZone>(areas.First).Bound.IsInside(new Vector3(3, 52, 0)));
        Until(() => areas.IsEmpty, 200);
    }

    [Fact]
    public void Only_an_error_that_ends_the_match_is_told_to_the_player()
    {
        void Tell(int code, GameErrorSeverity severity) =>
            World
                .SingletonBuffer<ErrorEvent>()
                .Add(
                    new ErrorEvent
                    {
                        Error = new GameError
                        {
                            ErrorCode = code,
                            Severity = severity,
                            Message = "details",
                        },
                    }
                );

        Tell(ErrorCodes.InitBattleFault, GameErrorSeverity.Error);
        Run();
        Assert.Null(_match.Failure);
        Tell(ErrorCodes.HostingServicesFailure, GameErrorSeverity.Critical);
        Tell(ErrorCodes.InitBattleFault, GameErrorSeverity.Critical);
        Run();
        Assert.Equal("Hosting Services Fatal Error", _match.Failure);
        Assert.True(World.SingletonBuffer<ErrorEvent>().IsEmpty);
    }

    [Fact]
    public void What_is_left_of_a_victim_flies_to_the_killer()
    {
        using var heroes = Heroes.Copy();
        var (victim, killer) = (heroes.Span[0], heroes.Span[^1]);
        World.Get<HitmarkHolder>(victim).Character = killer;
        World.Get<HasKillEffect>(victim).KillEffectEnableTick = World.Singleton<WorldContext>().CurrentTick;
        Run();
        var shown = World.Get<HasKillEffect>(victim).KillEffect;
        var effect = World.Get<KillEffectComponent>(shown);
        Assert.Equal((victim, killer), (effect.Source, effect.Target));
        Until(() => effect.KillEffectHelper.ParticleCount > 0, 5);
        World.Get<HasKillEffect>(victim).KillEffectEnableTick = default;
        Until(() => !World.Exists(shown), 5);
        Assert.False(effect.KillEffectHelper.Object.Active);
    }

    [Fact]
    public void Music_follows_the_match()
    {
        Until(() => World.HasSingleton<GameFlowData>(), 600);
        Assert.Equal(["music/lobby"], Music());
        World.Singleton<GameFlowData>().CurrentState = GameFlowState.RoundIsOver;
        for (var i = 0; i < 40; i++)
            Run();
        Assert.Equal(["music/result", "music/consolation"], Music()); // each player hears one of them
    }

    List<string> Music()
    {
        var playing = new List<string>();
        foreach (var one in World.SingletonBuffer<AudioSnapshotEventGroup>())
            if (one.SnapshotEvent!.State is PlaybackState.Playing or PlaybackState.Starting)
                playing.Add(one.SnapshotEvent.Description.Path);
        return playing;
    }
}
