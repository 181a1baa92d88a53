/*
 * Plays a solo match with its scene, picture, sound and user interface, so that tests can check
 * what a player would see and hear. The constructor connects the parts, and after that time passes
 * only through Run, which Until repeats as long as a condition does not hold. The content is
 * static and shared by the instances, while the match and its world are new for each.
 */
using Engine.Audio;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Input;
using Engine.Netcode;
using Engine.Rendering;
using Engine.Scenes;
using Engine.UI;
using Pexa.Client;
using Pexa.Client.Input;
using Pexa.Common.Bot;
using Pexa.Common.GameFlow;
using Pexa.Common.Match;
using Pexa.Common.Player;
using Pexa.Common.Score;
using Pexa.Local;

namespace Pexa.Tests;

/// <summary>A solo match of the real content with everything that shows it, but without a window. The content is for
/// one thread at a time, so all tests that use this stand in one collection.</summary>
sealed class ShownMatch : IDisposable
{
    public static readonly ContentFolder Folder = ContentFolder.Find(null);
    /// <summary>
    /// Static fields are set in the order they are written, so Folder has to stay above this one.
    /// </summary>
    public static readonly MatchContent Content = new(Folder);

    readonly GameHost _host = new() { Strict = true };
    readonly UserInterface _ui;

    public ShownMatch(string level, uint seed = 3)
    {
        // One set of devices feeds both the interface and the game's controls, so a single input
        // reaches both.
        var devices = new InputDevices();
        Sound.Load(Folder);
        _ui = new UserInterface(Picture, devices, Folder);
        Scene = new SceneStage(Picture) { Strict = true };
        CoreMatchScene.Build(Scene, new PexaInputControls(devices));
        Match = new LocalMatch(Content, level, seed, true, new PlayerInfo { Skin = Content.Skins.Find("pip") }, Scene);
        World.Create(new RenderSceneLink(Picture));
        MatchPresentation.AddTo(World, Content, Sound);
        _host.Add(Scene);
        _host.Add(World);
    }

    public RenderScene Picture { get; } = new();
    public SoundMixer Sound { get; } = new();
    public SceneStage Scene { get; }
    public LocalMatch Match { get; }
    public World World => Match.World;
    public Entity Player => World.Query<PlayerTag, OwnedLocally>().First;
    public Entity Hero => HeroOf(Player);
    public NetworkTick Now => World.Singleton<NetworkTime>().ServerTick;

    public Entity[] Bots
    {
        get
        {
            using var bots = World.Query<PlayerTag, BotTag>().Copy();
            // Copied into an array because the query's copy is disposed on return.
            return bots.Span.ToArray();
        }
    }

    public Entity HeroOf(Entity player) => World.Get<CharacterLink>(player).CharacterEntity;

    public T Find<T>()
        where T : class => Scene.Find<T>()!;

    public void Run(int frames = 1)
    {
        for (var i = 0; i < frames; i++)
        {
            // The host steps the scene and the world only; sound and picture are moved on by hand
            // by the same time.
            _host.RunFrame(1f / 60);
            Sound.Advance(1f / 60);
            Picture.EndFrame(1f / 60);
        }
    }

    public void Until(Func<bool> isSo, int frames = 1500)
    {
        for (var i = 0; i < frames && !isSo(); i++)
            Run();
        // Asks once more after the loop, so the condition should have no side effects. The default
        // 1500 frames are 25 seconds.
        Assert.True(isSo(), $"Not within {frames} frames; the match is in {Match.State}. {Match.Failure}");
    }

    public void UntilPlay() => Until(() => Match.State == GameFlowState.Play && Match.Flow!.Value.EndTime.IsValid);

    public void SetScore(Entity player, int score)
    {
        ScoreExtension.TryGetTeamId(World, player, out var team);
        var scores = World.SingletonBuffer<ScoreStorageComponent>();
        // Grows the buffer if needed but never shortens it: team 3 with 2 entries makes 4.
        scores.Resize(Math.Max(scores.Length, team + 1));
        scores[team].score = score;
    }

    /// <summary>
    /// Counts 60 ticks a second and drops fractions of a tick, so 2.5 seconds are 150 ticks.
    /// </summary>
    public void LeaveSeconds(float seconds) => World.Singleton<GameFlowData>().EndTime = Now.Add((int)(seconds * 60));

    public void Dispose()
    {
        Match.Dispose();
        Scene.Clear();
        _ui.Dispose();
        _host.Dispose();
    }
}
