/*
 * Runs cheat commands that reach past the player's state: restarts, a cut connection, erased data
 * and logins, diagnostics, runtime settings, language and input device. Each result is looked for
 * where it lands, be it the server, a file, the saved preferences, the log, the console or a
 * static setting. TryCheat returning null means that the command was accepted. A restart replaces
 * the services of the session, so they are fetched again afterwards and not kept across it.
 */
using System.Collections.Concurrent;
using System.Reactive.Linq;
using Engine.Hosting;
using Engine.Rendering;
using Engine.UI.Journeys;
using Kestro.KeyChain;
using Kestro.Localization;
using Kestro.Networking;
using Kestro.Networking.Proto;
using Pexa.Meta.Configs;
using Pexa.Meta.Network;
using Pexa.Meta.Platform.Localization;
using Pexa.Meta.Platform.MetaInputService;
using Pexa.Meta.Platform.Notifications;
using Pexa.Meta.Platform.Payments;
using Pexa.Platform;
using Quorl;

namespace Pexa.Meta.Tests;

public sealed class SystemCheatTests
{
    [Fact]
    public void Commands_that_restart_leave_their_mark_for_the_next_session()
    {
        using var session = new Session();

        Restarts("System/RestartGame");
        Restarts("AB/ChangeABTestTag", ("Tag", "b"));
        Assert.Equal("b", session.ServerPlayer.AbTag);

        // Restarts opens the menus itself, but the tutorial command runs ahead of it and after the
        // previous restart, so they are opened here as well.
        session.OpenMenus();
        session.Cheat("User/AddCoreTutorialProgress");
        Restarts("User/SkipTutorial");
        Assert.NotEqual("0", session.ServerPlayer.Vars["TTRF"]);

        Restarts("Payment/ChangePaymentSystem", ("Payment System Type", "UMoney"));
        session.Until(() => session.Get<IWebhookBasedPaymentManager>().IsUsedWebhookBasedPaymentSystem);

        const string Balancer = "System/Network/OverrideBalancer (debug build only)";
        // Without a value the command writes the override file; "Default" deletes it again, which
        // also keeps the override from outliving the test.
        Restarts(Balancer);
        Assert.True(File.Exists(OverrideBalancerHelper.GetOverridePath()));
        Restarts(Balancer, ("Balancer", "Default"));
        Assert.False(File.Exists(OverrideBalancerHelper.GetOverridePath()));

        // Compares the services with those from before the command. Waiting for IsOnline alone
        // could end at once, as the old session may still be online when the command returns.
        void Restarts(string path, params (string, object)[] values)
        {
            session.OpenMenus();
            var before = session.Services;
            Assert.Null(session.TryCheat(path, values));
            session.Until(() => session.IsOnline && session.Services != before);
        }
    }

    [Fact]
    public void The_connection_can_be_disturbed_and_the_player_erased()
    {
        using var session = new Session();
        session.OpenMenus();
        // Noted while the player exists, for the lookup on the server after the erasure.
        var id = session.Player.PlayerId;

        // Entering twice shows that the command sets the state and does not toggle it.
        foreach (var enter in new[] { true, true, false })
        {
            Assert.Null(session.TryCheat("System/Network/DarkPocket", ("Enter", enter)));
            Assert.Equal(enter, session.Get<DarkPocket>().IsInside);
        }

        var cuts = new List<string>();
        // Subscribed before the restart so that the cutoff is not missed. The wait needs both
        // parts: the session is online before the cut as well as after it.
        session.Get<INetworkConnectionState>().OnNetworkCutoff += cuts.Add;
        Assert.Null(session.TryCheat("System/RestartConnection"));
        session.Until(() => cuts.Count > 0 && session.IsOnline);

        Assert.Null(session.TryCheat("User/CleanAllData"));
        // The request to quit marks the end of the erasure; the server, the key file and the
        // preferences are examined after it.
        session.Until(() => session.Host.App.WantsToQuit);
        Assert.Null(session.Servers.Meta.FindPlayer(id));
        Assert.False(File.Exists(session.Get<KeyChainBinding>().KeyChainPath));
        Assert.False(session.Get<PlayerPrefsBase>().HasKey("DarkPocketCheat__enter"));
    }

    [Fact]
    public void The_login_of_the_device_can_be_erased()
    {
        using var session = new Session();
        session.OpenMenus();
        session.Settle();
        // Without this check, the missing login at the end would prove nothing.
        Assert.Contains(AuthType.Device, Logins());

        session.Cheat("User/EraseAuth");

        Assert.DoesNotContain(AuthType.Device, Logins());

        // Sends a new request on each call, so the two checks compare separate answers from the
        // server.
        IEnumerable<AuthType> Logins()
        {
            var answer = session.Send(MSP.Request.GET_ACCOUNTS, new pexaDTO.GetAccountRequest());
            return ((pexaDTO.GetAccountResponse)answer.extensible!).AllAccounts.Select(account => account.AuthType);
        }
    }

    [Fact]
    public void Diagnostics_reach_the_log_and_tokens_only_the_screen()
    {
        // The test keeps the object it hands to the session, so it can read the frame rate that
        // the command sets.
        var render = new RenderSettings();
        using var session = new Session(services => services.Given(render));
        session.OpenMenus();
        using var errors = new LoggedErrors();
        // Log lines can come from several threads, hence a concurrent queue. The subscription
        // below is disposed with the test, since the static event would otherwise hold on to it.
        var written = new ConcurrentQueue<string>();
        using var listening = Observable
            .FromEvent<LogLine>(add => Log.Written += add, remove => Log.Written -= remove)
            .Subscribe(line => written.Enqueue(line.Message));

        session.Cheat("System/ThrowLogCheat", ("Message", "Wobbly"));
        Assert.Contains("Wobbly", errors.Lines);

        // Emptied first, because the check expects the pushed notification directly after the
        // heading. Its identifier gains the prefix "push_" on the way.
        session.Get<ILocalPush>().ClearAllLocalNotifications();
        session.Cheat("Notifications/PushSend", ("Identifier", "ads_offer_available"), ("Delay", 60));
        session.Cheat("Notifications/PushPrint");
        Assert.Contains(written, line => line.StartsWith("Notifications: \n[push_ads_offer_available:"));

        Assert.Null(session.TryCheat("User/PrintGamingServiceToken"));
        Assert.Null(session.TryCheat("Notifications/PrintFirebaseToken"));
        // Both tokens have to appear on the console but in none of the collected log lines, so the
        // listener must have been attached before the commands ran.
        foreach (var start in new[] { "GamingService verificationToken: ", "[FIREBASE] Received Registration Token: " })
        {
            Assert.Contains(session.ConsoleLines(), line => line.StartsWith(start));
            Assert.DoesNotContain(written, line => line.StartsWith(start));
        }

        session.Cheat("System/General Info");
        Assert.Single(new ScreenReader(session.UI).WithText($"PlayerID: {session.Player.PlayerId}"));

        session.Cheat("System/Change worker count", ("Count", 1));
        Assert.Equal(1, Workers.Count);
        // A count of 0 means the maximum. Workers is static, so this also lifts the limit of 1 for
        // the tests that follow.
        session.Cheat("System/Change worker count", ("Count", 0));
        Assert.Equal(Workers.MaxCount, Workers.Count);

        session.Cheat("System/Set Target Framerate", ("Value", 24));
        Assert.Equal(24, render.TargetFrameRate);

        var collections = GC.CollectionCount(2);
        session.Cheat("System/GC");
        Assert.True(GC.CollectionCount(2) > collections);

        const string Trash = "Client/Crash/Allocate trash memory";
        // Counted for this thread alone, so parallel tests do not disturb it. Shifting by 20 turns
        // bytes into whole megabytes: 8,388,608 bytes give 8, and the range leaves room for some
        // overhead.
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        Assert.Null(session.TryCheat(Trash, ("Number of megabytes to add", 8)));
        Assert.InRange((GC.GetAllocatedBytesForCurrentThread() - allocated) >> 20, 8, 9);
        // 2048 is the first count out of range; that many megabytes are 2^31 bytes, one more than
        // an int can hold.
        Assert.EndsWith("from 1 to 2047.", session.TryCheat(Trash, ("Number of megabytes to add", 2048)));
    }

    [Fact]
    public void Language_and_device_change_and_a_saved_device_holds_in_the_next_run()
    {
        using var session = new Session();
        session.OpenMenus();
        const string Override = "User/OverridePlatformAndDevice";

        var languages = session.Command("User/Change language").Variables[0].Choices!;
        // The order matters: Russian and English lead the list, though the alphabet would put them
        // behind Afrikaans.
        Assert.Equal(["Russian", "English", "Afrikaans"], languages.Take(3));
        session.Cheat("User/Change language", ("Language", "German"));
        Assert.Equal(
            ExtSystemLanguage.German,
            session.Get<ILocalizationConfigProvider>().Localization.CurrentLanguage.Value
        );

        session.Cheat(Override, ("Device", "PlayStation"), ("Platform", "NotMobile"), ("Save to prefs", true));
        // Starts the next run, which can know the device only from the preferences. The detector
        // is fetched after it, and its detection is off while a device is forced.
        session.Start();
        session.OpenMenus();
        var detector = session.Get<IInputDeviceDetector>();
        Assert.Equal((InputDeviceType.PlayStation, false), (detector.CurrentDeviceType.Value, detector.DetectionState));

        // Clearing turns detection on again and deletes the saved key, so a later run is not
        // overridden.
        session.Cheat(Override, ("Device", "Clear"), ("Platform", "Clear"));
        Assert.True(detector.DetectionState);
        Assert.DoesNotContain(InputDeviceType.PlayStation, detector.ConnectedDevices);
        Assert.False(session.Get<PlayerPrefsBase>().HasKey("input_override_device"));
    }
}
