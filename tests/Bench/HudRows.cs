/*
 * Starts a whole game session with its own user interface in a temporary data folder, drives
 * frames until a match is being played, and then measures what the HUD alone costs. InPlay owns
 * the folder and calls MeasureFrame, which owns the host, the interface and the session. Play is
 * handed to the session as its begin callback and launches the match. The match world has to leave
 * the host before the measurement, or its ticks would be counted too.
 */
using Engine.Audio;
using Engine.Content;
using Engine.Hosting;
using Engine.Injection;
using Engine.Input;
using Engine.Rendering;
using Engine.UI;
using Pexa.Client.Bootstrap;
using Pexa.Client.UI.BattleUI;
using Pexa.Common.Player;
using Pexa.Meta.Configs;
using Pexa.Meta.Installers;
using Pexa.Meta.PresentationModels;

namespace Pexa.Bench;

/// <summary>Measures what the HUD costs the main thread.</summary>
static class HudRows
{
    const float Frame = 1 / 60f;

    /// <summary>The match runs until the round is played, and is then stopped: all that a frame still costs belongs to
    /// the HUD.</summary>
    [Row]
    static void InPlay(Measure measure)
    {
        var folder = Directory.CreateTempSubdirectory("pexa-bench-");
        using (DataFolder.Use(folder.FullName))
            MeasureFrame(measure);
        // Deleted only after the using block, when MeasureFrame has disposed the session and the
        // data folder is no longer in use.
        folder.Delete(recursive: true);
    }

    static void MeasureFrame(Measure measure)
    {
        Log.Quiet = true;
        using var host = new GameHost();
        using var ui = new UserInterface(new RenderScene(), new InputDevices(), ContentFolder.Find());
        var sound = new SoundMixer();
        sound.Load(ui.Content);
        using var session = new GameSession(ui, sound, new SessionOptions { SkipsMeta = true }, begin: Play);
        host.Add(session);
        host.Add(ui);
        session.Start();

        Container? scene = null;
        // With no scene yet the comparison is null against Play, so the loop goes on; the scene is
        // looked up again after each frame because it changes while the game loads.
        while (scene?.Get<ICoreUIPresentationModel>().State.Value != GameFlowUiState.Play)
        {
            host.RunFrame(Frame);
            scene = session.Services!.Get<ContentSceneSwitcher>().Current?.Context?.Container;
        }

        var match = scene.Get<MatchClientHost>().Stage;
        match.Find<LeaderboardEventReceiver>()!.ChangeShowState();
        host.RunFrames(120);
        host.Remove(match.Find<ClientEntryPoint>()!.Instance!.World!);
        host.RunFrames(120);

        var flow = match.Find<GameFlowEventReceiver>()!;
        var score = match.Find<GameScoreUIEventReceiver>()!;
        measure.Within(
            "a frame of the HUD with the leaderboard open, between two seconds of the clock",
            () =>
            {
                // With the world gone nothing new reaches the HUD, so both views are given their
                // present values again to make their update code run in the measured frame.
                flow.UpdateView(flow.GameFlowModel);
                score.UpdateGameScore(score.GameScore);
                host.RunFrame(Frame);
                ui.Update();
            },
            TimeSpan.FromMilliseconds(1)
        );
    }

    static void Play(Container services)
    {
        var content = services.Get<Client.MatchContentSource>().Get();
        ClientEntryPoint.LaunchOptions = new()
        {
            SinglePlayer = true,
            Level = "toybox",
            PlayerInfo = PlayerSetup.Guest(content, new PlayerInfo { Skin = content.Skins.Find("pip") }),
        };
        services.Get<ISceneLoader<CoreSceneLoader.Data>>().Load(new(ShowPreloader: false));
    }
}
