/*
 * Takes a GameRestarter through one full cycle with a real session container and a scene on a
 * strict host. Start builds both and numbers their services from round, so in the log odd numbers
 * belong to the session and even ones to the scene.
 */
using Engine.Hosting;
using Engine.Injection;
using Engine.Rendering;
using Engine.Scenes;
using Engine.Tweens;
using Pexa.Platform;

namespace Kestro.Tests;

public class RestartTests
{
    sealed class Service(List<string> log, int round) : IInitializable, IDisposable
    {
        public void Initialize() => log.Add($"{round} on");

        public void Dispose() => log.Add($"{round} off");
    }

    [Fact]
    public void A_restart_takes_the_scenes_down_before_the_session_and_brings_both_back()
    {
        using var host = new GameHost { Strict = true };
        var log = new List<string>();
        var round = 0;
        var x = 0f;
        var menu = new SceneObject("Menu");
        menu.Add<SceneContext>();
        var parts = new List<IDisposable>();
        // The list is fetched by a callback because Start replaces it in each round.
        var restarter = new GameRestarter(new GameRestarterBehaviour(), () => parts, Start);
        var before = restarter.RestartCount;
        Start();
        host.RunFrames(2);
        Tween.To(() => x, value => x = value, 100, 1);
        restarter.Restart("test");
        host.RunFrames(5);
        Assert.Equal(["1 on", "2 on", "2 off", "1 off", "3 on", "4 on"], log);
        // The tween would carry x to 100, so a value of 0 shows that it was stopped before its
        // first step.
        Assert.Equal((0, before + 1), (x, restarter.RestartCount));

        void Start()
        {
            var session = new Container("Session");
            session.Given(log);
            session.Cached<Service>().With(++round);
            var scenes = new SceneCollection(new SceneStage(new RenderScene()), _ => menu);
            scenes.Load("Menu", session, scene => scene.Cached<Service>().With(++round));
            // Disposal runs from the end, so the scenes go before their session.
            parts = [session.Start(), scenes];
        }
    }
}
