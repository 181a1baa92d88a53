using Engine.Hosting;
using Engine.Injection;
using Kestro.GamingService;
using Kestro.Utils;
using Pexa.Meta.Platform.Accounts;
using Pexa.Meta.Platform.Common;
using Quorl;

namespace Pexa.Meta.Tests;

public class PlatformServiceTests
{
    [Fact]
    public void A_storage_keeps_any_text_and_forgets_its_last_key()
    {
        using var folder = new TestDataFolder();
        var storage = new KeyValueStorage("a/b.dat");
        storage.Add("имя", "Пип 2026-12-26T10:00:00+05:00");
        storage.Save();
        Assert.Equal("Пип 2026-12-26T10:00:00+05:00", new KeyValueStorage("a/b.dat").Get<string>("имя"));

        storage.Remove("имя");
        storage.Save();
        Assert.Empty(new KeyValueStorage("a/b.dat").Keys);
    }

    [Fact]
    public void The_screen_sleeps_again_after_the_last_block_in_any_order()
    {
        var app = new AppState { SleepTimeout = 30 };
        var blocker = new SleepBlocker(app);
        var first = blocker.Block();
        var second = blocker.Block();
        first.Dispose();
        first.Dispose();
        Assert.Equal(AppState.NeverSleep, app.SleepTimeout);
        second.Dispose();
        Assert.Equal(30, app.SleepTimeout);
    }

    [Fact]
    public void A_login_times_out_once_by_the_time_in_sight_of_its_own_attempt()
    {
        using var session = new Session();
        var service = new SilentService(session.Services);
        var settings = new GamingSettingsInfo { AuthorizeTimeout = 1000 };
        var heard = new List<GamingService.AuthStatus>();
        service.authorize(heard.Add, settings, true);
        session.Frames(40);
        service.RemoveAuthorizeListener(heard.Add);
        service.authorize(heard.Add, settings, true);
        service.authorize(heard.Add, settings, true);
        session.Frames(40);
        session.Host.App.Paused = true;
        session.Frames(100);
        Assert.Empty(heard);

        session.Host.App.Paused = false;
        session.Frames(40);
        service.Answer!(GamingService.AuthStatus.Successful);
        Assert.Equal([GamingService.AuthStatus.Timeout, GamingService.AuthStatus.Timeout], heard);
    }

    sealed class SilentService(Container services)
        : GamingService(
            new PexaGamingServiceDataHolder(services.Get<PlayerPrefsBase>(), "test"),
            services.Get<IApplicationEventsHolder>()
        )
    {
        public Action<AuthStatus>? Answer { get; private set; }

        protected override void authorizeOnPlatform(
            Action<AuthStatus> callback,
            GamingSettingsInfo settings,
            bool preferSilent
        ) => Answer = callback;
    }
}
