/*
 * Times the shop's script rules inside a session that has really logged in. The row starts local
 * servers and a session that talks to them, runs frames until the player is known, then measures
 * the calls of a shop screen and sets three single rules against a bare Jint engine. The steps
 * build on each other: the services exist after the start, and the player's progress after the
 * login.
 */
using System.Diagnostics;
using System.Numerics;
using Engine.Audio;
using Engine.Content;
using Engine.Hosting;
using Engine.Injection;
using Engine.Input;
using Engine.Rendering;
using Engine.UI;
using Jint;
using Jint.Native.Json;
using JsTools;
using Kestro.Json;
using Kestro.Mediator;
using Newtonsoft.Json;
using Pexa.Meta.Configs;
using Pexa.Meta.Installers;
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Network;
using Pexa.Meta.Operations;
using Pexa.Meta.Platform.Accounts;
using Pexa.Meta.Platform.Common;
using Pexa.Meta.State;
using Pexa.Platform.Js;
using Pexa.Platform.Js.Converters;
using Pexa.Platform.Js.Utils;
using Pexa.Servers;

namespace Pexa.Bench;

static class RuleRows
{
    /// <summary>Measures the real session with the shipped scripts. The first start with a data folder makes its keys,
    /// and doesn't count.</summary>
    [Row]
    static void Rules(Measure measure)
    {
        Log.Quiet = true;
        var folder = Directory.CreateTempSubdirectory("pexa-bench-");
        // The folder has to be in use before the servers are made, as they ask for their own place
        // in it. Leaving the blocks ends the session first, then the servers, the interface and
        // the host, and only after that is the folder deleted.
        using (DataFolder.Use(folder.FullName))
        using (var host = new GameHost())
        using (
            var ui = new UserInterface(
                new RenderScene { Screen = new Vector2(1280, 720) },
                new InputDevices(),
                ContentFolder.Find()
            )
        )
        using (var servers = new LocalServers(DataFolder.Require("servers"), 0, 0))
        {
            // Loading the keys here keeps the making of them out of the time that the watch takes.
            Platform.ArchiveKeys.Load();
            var options = new SessionOptions(BalancerServer.AddressOf(servers.Balancer.Port), IsTester: false);
            using var game = new GameSession(ui, new SoundMixer(), options, begin: _ => { });
            var watch = Stopwatch.StartNew();
            game.Start();
            measure.Took("scripts and session container, the first time", watch.Elapsed, TimeSpan.FromSeconds(1));

            var services = game.Services!;
            host.Add(game);
            LogIn(host, services);
            measure.Within(
                "all rule calls of the shop screen",
                () => OpenShop(services.Get<IMediator>()),
                TimeSpan.FromMilliseconds(16),
                mayAllocate: true
            );
            CompareCalls(measure, services);
        }
        folder.Delete(recursive: true);
    }

    /// <summary>
    /// Logs in as a guest and returns once the player's ID is above 0. The name and the guest mark
    /// are stored before the chain restarts, so that they are there when the login begins. Nothing
    /// else runs frames here, so the loop does, for at most 30 seconds.
    /// </summary>
    static void LogIn(GameHost host, Container services)
    {
        services.Get<IUserInfoGlobalModel>().SetUsername("Bench");
        services.Get<INonRemovableStorage>().Add(QuorlIdGameService.GUEST_LOGIN_KEY, true);
        services.Get<PexaNetworkChain>().RestartChain(false);
        for (var watch = Stopwatch.StartNew(); services.Get<PlayerState>().State.PlayerId <= 0; Thread.Sleep(5))
        {
            if (watch.Elapsed.TotalSeconds > 30)
                throw new TimeoutException("The session did not log in.");
            // A round sleeps 5 ms and tells the frame 0.005 s, so the session's time roughly keeps
            // up with the clock.
            host.RunFrame(0.005f);
        }
    }

    /// <summary>
    /// The work grows with the shop: six calls are made once and three more for each section, so 4
    /// sections make 6 + 3 × 4 = 18 calls.
    /// </summary>
    static void OpenShop(IMediator mediator)
    {
        mediator.Dispatch(new CurrencyQuery.GetModuleCurrencies(ModuleName.Shop));
        mediator.Dispatch(new ShopQuery.PromoOffers());
        mediator.Dispatch(new ShopQuery.GetShopTimer());
        mediator.Dispatch(new ShopQuery.CanUsePromoCode());
        // Counting walks through the offers, so a sequence that is worked out only when read is
        // paid for as well.
        _ = mediator.Dispatch(new FreeOfferQuery.GetAvailableFreeOffers()).Count();
        foreach (var section in mediator.Dispatch(new ShopQuery.GetShopSections()))
        {
            mediator.Dispatch(new ShopQuery.GetShopVisual(section));
            mediator.Dispatch(new ShopQuery.GetOffers(section));
            mediator.Dispatch(new ShopQuery.IsRefreshAvailable(0, section));
        }
    }

    /// <summary>Compares calls without the cache. The bare engine gets its argument as ready JSON, and answers in
    /// JSON.</summary>
    static void CompareCalls(Measure measure, Container services)
    {
        var scripts = new ZipArchiveScriptProvider(services.Get<IConfigsProvider>(), "scripts", null);
        using var rules = new JSExecutor(
            new JsExecutorFactory(EnumDictionaryKeyContractResolver.Instance).CreateNewJsExecutor(null, 31, 31, 31),
            scripts,
            "main.js"
        );
        // These scripts have to run first, as the list that tells the bare engine what to load is
        // read out of this engine.
        rules.ExecuteScripts();
        using var bare = new Jint.Engine();
        bare.Execute(scripts.GetScriptsAsSingleString(rules.GetValueByName("main", CommonJsConverters.StringArray))!);

        var converters = new JsConverters();
        var progress = services.Get<PlayerState>().State.GetJsProgress();
        Compare("getHeroLevelUpSettings", converters.HeroLevelUpSettings, new LevelUpArgs(1, 1));
        Compare(
            "getFandraPassRewardsForLvlRange",
            converters.FandraPassRewardsConvertor,
            new FandraPassRewardsSettings(1, 0, 30, 0, progress)
        );
        Compare(
            "generateShopForPlayer",
            converters.Shop,
            new ShopSettings(progress, pexaDTO.ShopType.DailyShop, default, 0, 0)
        );

        void Compare<T>(string name, IJsConverter<T> converter, object argument)
        {
            // The JSON is made once, outside the timed calls. Parsing it and writing the answer
            // stay inside, as the other side converts its argument and result too.
            var json = JsonConvert.SerializeObject(argument);
            measure.Compare(
                $"rule {name}",
                1,
                () => rules.CallFunction(name, converter, argument),
                "bare engine",
                () =>
                    new Jint.Native.Json.JsonSerializer(bare).Serialize(
                        bare.Call(name, new JsonParser(bare).Parse(json))
                    ),
                limit: 2
            );
        }
    }
}
