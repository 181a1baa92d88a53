/*
 * Checks small platform services: a key-value storage, the sleep blocker, the timeout of a login,
 * the token check and short label texts. The login and token tests run frames in a Session to let
 * time pass. SilentService holds back the platform's answer, so the test decides when it comes.
 */
using Engine.Entities;
using Engine.Hosting;
using Engine.Injection;
using Kestro.GamingService;
using Kestro.Utils;
using Pexa.Meta.Platform;
using Pexa.Meta.Platform.Accounts;
using Pexa.Meta.Platform.Common;
using Quorl;

namespace Pexa.Meta.Tests;

public class PlatformServiceTests
{
    [Fact]
    public void A_storage_keeps_any_text_and_an_empty_one_leaves_its_file_alone()
    {
        using var folder = new TestDataFolder();
        var storage = new KeyValueStorage("a/b.dat");
        // The value looks like a date with an offset and must come back letter for letter, not
        // rewritten as a date.
        storage.Add("имя", "Пип 2026-12-26T10:00:00+05:00");
        storage.Save();
        Assert.Equal("Пип 2026-12-26T10:00:00+05:00", new KeyValueStorage("a/b.dat").Get<string>("имя"));

        File.WriteAllText(storage.StoragePath, "{ half a");
        var unread = new KeyValueStorage("a/b.dat");
        Assert.Empty(unread.Keys);
        // This storage could not read its file and is empty; saving it must not wipe what is on
        // the disk.
        unread.Save();
        Assert.Equal("{ half a", File.ReadAllText(storage.StoragePath));
    }

    [Fact]
    public void The_screen_sleeps_again_after_the_last_block_in_any_order()
    {
        var app = new AppState { SleepTimeout = 30 };
        var blocker = new SleepBlocker(app);
        var first = blocker.Block();
        var second = blocker.Block();
        first.Dispose();
        // Disposing a block again must not count. If it did, both blocks would seem gone and the
        // timeout would return to 30 too early.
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
        // This heard.Add is a new delegate, but delegates with the same target and method are
        // equal, so the listener is found.
        service.RemoveAuthorizeListener(heard.Add);
        service.authorize(heard.Add, settings, true);
        service.authorize(heard.Add, settings, true);
        session.Frames(40);
        session.Host.App.Paused = true;
        session.Frames(100);
        // Neither the 40 frames of the first attempt nor the 100 paused ones may bring on the
        // timeout of this one.
        Assert.Empty(heard);

        session.Host.App.Paused = false;
        session.Until(() => heard.Count > 0);
        // The answer comes after the timeout and must be ignored; the two entries stem from
        // registering the listener twice.
        service.Answer!(GamingService.AuthStatus.Successful);
        Assert.Equal([GamingService.AuthStatus.Timeout, GamingService.AuthStatus.Timeout], heard);
    }

    [Fact]
    public void A_token_is_good_once_and_for_its_time()
    {
        using var session = new Session();
        var tokens = new TokenVerificator(VerificationOptions.All);
        tokens.SaveReceiptTime();
        tokens.SetVerifiedToken("first");

        Assert.False(tokens.Verify("", 0));
        Assert.False(tokens.Verify("first", 0));
        Assert.True(tokens.Verify("second", 2));
        // 30 frames of 0.1 make 3, more than the 2 allowed for "second".
        session.Host.RunFrames(30, 0.1f);
        Assert.False(tokens.Verify("second", 2));
        Assert.True(new TokenVerificator(VerificationOptions.None).Verify("", 2));
    }

    [Fact]
    public void Labels_show_progress_and_times_in_few_letters()
    {
        FixedString32 text = "Day";
        text.AppendSpace();
        text.SetProgress(3, 10);
        Assert.Equal("Day 3 / 10", text.Text);

        // SetTime replaces the text where SetProgress added to it, and pads the 45 milliseconds to
        // three digits.
        text.SetTime(new DateTime(2026, 1, 2, 9, 5, 3, 45));
        Assert.Equal("09:05:03:045", text.Text);
        Assert.Equal("+5", 5.ToFixedString('+').Text);
        Assert.Equal("7", FixedStringExtensions.CreateProgress(7, 0).Text);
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
