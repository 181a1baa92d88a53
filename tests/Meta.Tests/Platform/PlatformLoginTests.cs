/*
 * Checks the login services of several platforms, the platform's own button and the return of a
 * guest to the window. Make builds a service on the session, Authorize runs the session until the
 * service answers, and StandInSettings plays the platform's side: while PlatformUser is unset, no
 * player is known. Services made from one session share its stored preferences, so a test can make
 * a new instance where a new run of the game is meant.
 */
using Kestro.GamingService;
using Pexa.Meta.Network;
using Pexa.Meta.Platform.Accounts;
using Pexa.Meta.PresentationModels;
using Pexa.Platform.Outside;
using Quorl;

namespace Pexa.Meta.Tests;

public sealed class PlatformLoginTests
{
    [Theory]
    [InlineData(typeof(GooglePlayGS), "Ann", "test:Ann")]
    [InlineData(typeof(FacebookGamingService), "Ann@example.org", "{\"access_token\": test:Ann}")]
    public void A_login_fails_until_the_platform_knows_the_player(Type kind, string account, string token)
    {
        using var session = new Session();
        var service =
            kind == typeof(GooglePlayGS)
                ? Make<GooglePlayGS>(session)
                : (GamingService)Make<FacebookGamingService>(session);
        Assert.Equal(GamingService.AuthStatus.Failed, Authorize(session, service));

        session.Get<StandInSettings>().PlatformUser = "Ann";
        // The same instance may ask again after a failure, unlike GameCenterGS in the next test.
        Assert.Equal(GamingService.AuthStatus.Successful, Authorize(session, service));
        Assert.Equal((account, token), (service.getAccount(), service.getVerificationToken()));
    }

    [Fact]
    public void The_systems_login_asks_only_once_a_run()
    {
        using var session = new Session();
        var service = Make<GameCenterGS>(session);
        Assert.Equal(GamingService.AuthStatus.Failed, Authorize(session, service));

        session.Get<StandInSettings>().PlatformUser = "Ann";
        // This instance stays with its first answer although the player is known by now; a new one
        // asks afresh and succeeds.
        Assert.Equal(GamingService.AuthStatus.Failed, Authorize(session, service));
        Assert.Equal(GamingService.AuthStatus.Successful, Authorize(session, Make<GameCenterGS>(session)));
        Assert.Equal("7", service.GetPlayerIdentifier("{\"player_id\": 7}"));
        // Text that cannot be parsed gives an empty identifier and no exception.
        Assert.Equal("", service.GetPlayerIdentifier("no JSON"));
    }

    [Fact]
    public void The_social_login_turns_silent_with_the_fourth_run()
    {
        using var session = new Session();
        // Making the service is enough to be counted, since authorize is not called. The count
        // outlives the instance: three report false and the fourth true.
        Assert.Equal(
            [false, false, false, true],
            Enumerable.Range(0, 4).Select(_ => Make<FacebookGamingService>(session).TriedFullLogin)
        );
    }

    [Fact]
    public void The_platforms_button_is_left_alone_until_the_player_is_signed_in()
    {
        using var session = new Session();
        var access = new GCAccessPoint(session.Get<IPlatformLogin>(), new PlatformButton());
        access.ShowAccessPoint(1);
        access.Trigger();

        session.Get<StandInSettings>().PlatformUser = "Ann";
        Authorize(session, Make<GameCenterGS>(session));
        // What was asked for before the login is dropped and not kept for later, so signing in
        // shows nothing by itself, and both calls have to be made again.
        Assert.False(access.IsVisible() || access.IsPresentingGameCenter());

        access.ShowAccessPoint(1);
        access.Trigger();
        Assert.True(access.IsVisible() && access.IsPresentingGameCenter());
    }

    [Fact]
    public void The_login_for_tools_works_and_proves_nobody()
    {
        using var session = new Session();
        var service = Make<EditorGamingService>(session);

        Assert.Equal(GamingService.AuthStatus.Successful, Authorize(session, service));
        Assert.False(service.HasVerificationToken());
    }

    [Fact]
    public void A_guest_who_comes_back_to_the_window_is_signed_in_once()
    {
        using var session = new Session();
        session.Get<StandInSettings>().PlatformUser = "Ann";
        // The largest possible expiry keeps the token from running out during the test.
        var account = new QuorlIdToken
        {
            atk = "a",
            rtk = "r",
            refreshExpiresAt = long.MaxValue,
        };
        session.Get<IQuorlIdEventsProvider>().SetResult(QuorlIdResult.Success(account));
        session.Frames(2);
        session.Get<IQuorlIdGameService>().CancelAuthorize();
        // Recording starts before the first visit. Of the three returns to the window only one may
        // bring a connection; the others must leave the session online as it is.
        var connections = session.Get<PexaNetworkChainObserver>().Connected.Recorded();

        for (var visit = 0; visit < 3; visit++)
        {
            session.Host.App.Paused = true;
            session.Host.App.Paused = false;
            session.Frames(30);
            session.Until(() => session.IsOnline);
        }

        Assert.Single(connections);
    }

    static T Make<T>(Session session)
        where T : GamingService =>
        session.Services.Make<T>(new PexaGamingServiceDataHolder(session.Get<PlayerPrefsBase>(), "test"));

    static GamingService.AuthStatus? Authorize(Session session, GamingService service)
    {
        GamingService.AuthStatus? status = null;
        service.authorize(answer => status = answer, new GamingSettingsInfo(), preferSilent: false);
        // The answer may come some frames after the call; null means that there is none yet.
        session.Until(() => status != null);
        return status;
    }

    sealed class PlatformButton : IPlatformAccessPoint
    {
        public bool IsVisible { get; set; }
        public int Corner { get; set; }
        public bool ShowsHighlights { get; set; }
        /// <summary>
        /// Only Open turns this on and nothing turns it off, so false shows that Open has not been
        /// called.
        /// </summary>
        public bool IsOpen { get; private set; }

        public void Open() => IsOpen = true;
    }
}
