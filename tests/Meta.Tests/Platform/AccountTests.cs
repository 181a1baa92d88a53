/*
 * Signs players in with an outside account and checks which player, tokens and dialogs they are
 * left with. Some tests send real HTTP requests to the address that a browser would be given,
 * others hand a result to the events provider or run an account command. LinkAndChangeDevice
 * prepares the conflict between two saves, and Shown fetches the dialog that is now open. Where a
 * result must last, the test calls session.Start again and looks once more.
 */
using System.Web;
using Engine.Hosting;
using Kestro.KeyChain;
using Kestro.Libs.IO;
using Kestro.Localization;
using Kestro.Networking.Proto;
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Meta.Network;
using Pexa.Meta.Operations;
using Pexa.Meta.Platform.Accounts;
using Pexa.Meta.PresentationModels;

namespace Pexa.Meta.Tests;

public sealed class AccountTests
{
    const string Redirect = WebViewQuorlIdLoginStrategy.REDIRECT_URL;

    /// <summary>
    /// The expiry 9000000000 doesn't fit into 32 bits and must still be accepted. An expiry that is
    /// no number and a missing rtk are both invalid parameters, while userClosed counts as the
    /// player's own choice.
    /// </summary>
    [Theory]
    [InlineData("?atk=a&rtk=r&refreshExpiresIn=9000000000", QuorlIdErrorMessage.Empty)]
    [InlineData("?atk=a&rtk=r&refreshExpiresIn=soon", QuorlIdErrorMessage.InvalidParameters)]
    [InlineData("?atk=a&refreshExpiresIn=1", QuorlIdErrorMessage.InvalidParameters)]
    [InlineData("?error=userClosed", QuorlIdErrorMessage.UserCanceled)]
    public void The_sign_in_page_ends_only_with_a_link_of_the_game(string query, QuorlIdErrorMessage expected)
    {
        Log.Quiet = true;
        using var page = new WebViewLoginDialogData("", Redirect, false);
        var results = page.OnReceiveDeeplink.Recorded();

        // The query is the same as below, only the address differs. It must yield no result at
        // all, not even an error.
        page.SetDeeplink("https://elsewhere.example/" + query);
        Assert.Empty(results);
        page.SetDeeplink(Redirect + query);
        Assert.Equal(expected, Assert.Single(results).ErrorMessage);
    }

    [Fact]
    public void A_browser_brings_the_tokens_back_and_nobody_else_can()
    {
        string? opened = null;
        // The launcher is replaced by a function that keeps its last argument, the address to
        // open, and reports success. No real browser starts.
        using var session = new Session(c =>
            c.Single(c => new SystemBrowser(c.Get<AppState>(), (_, arguments) => (opened = arguments[^1]) != null))
                .As<ISecureBrowser>()
                .Preferred()
        );
        QuorlIdResult? result = null;
        var toasts = session.Get<IToastProviderModel>().ShowToast.Recorded();
        session.Get<IQuorlIdProvider>().ShowQuorlIdMethodPopup(told => result = told);
        Shown<LoginSelectMethodDialogData>(session).ClickGoogle();
        Assert.Single(toasts);

        // The address to return to is a parameter within the opened one, and ParseQueryString also
        // decodes it.
        var wayBack = new Uri(HttpUtility.ParseQueryString(new Uri(opened!).Query)["redirect_url"]!);
        using var browser = new HttpClient(new SocketsHttpHandler { UseProxy = false });
        // Runs on another thread, because this one is blocked below until the visit is over.
        var visits = Task.Run(Visit, TestContext.Current.CancellationToken);
        async Task Visit()
        {
            // Resolving "/?..." against the way back keeps its host and port but drops its own
            // path and query. Such a request must be refused and must not use up the login, which
            // the genuine visit then finishes.
            var forged = await browser.GetAsync(new Uri(wayBack, "/?atk=a&rtk=r&refreshExpiresIn=1"));
            Assert.False(forged.IsSuccessStatusCode);
            (
                await browser.PostAsync(opened, new FormUrlEncodedContent([new("name", "Ann")]))
            ).EnsureSuccessStatusCode();
        }
        // The game's clock stands while the browser is at work, or a slow machine would run into the login's time
        // limit.
        Assert.True(SpinWait.SpinUntil(() => visits.IsCompleted, TimeSpan.FromMinutes(2)));
        // Failed assertions inside the task end up in its Exception and would go unnoticed without
        // this check.
        Assert.Null(visits.Exception);
        session.Until(() => result != null);

        // The server is shown the token at the next login, which links the account. From then on none is needed.
        session.Start();
        Assert.True(session.Get<IQuorlIdGameService>().IsSilentLogin());
        Assert.Equal("", session.Get<IKeyChainStorage>().Get("quorl_id_rtk"));
        var accounts = session.OpenMenus().Get<IAccountProvider>();
        session.Until(() => accounts.HasQuorlId.Value);
        Assert.Equal("ann", accounts.QuorlIdAccount!.Login);
    }

    [Fact]
    public void A_token_that_the_service_refuses_leaves_the_player_a_guest()
    {
        using var session = new Session();
        // The latest possible expiry keeps the client from dropping the token as expired, so the
        // refusal must come from the service.
        var forged = new QuorlIdToken { rtk = "r.41.1.00", refreshExpiresAt = long.MaxValue };
        session.Get<QuorlIdRefreshTokenStorage>().SetToken(forged);

        session.Start();
        Assert.False(session.Get<IQuorlIdGameService>().isAuthorized());
    }

    [Fact]
    public void Who_declines_to_choose_a_save_keeps_their_own_and_is_not_asked_again()
    {
        using var session = new Session();
        var token = LinkAndChangeDevice(session);
        // Read after the change of device, so this is the new guest and not the player who owns
        // the login.
        var guest = session.Player.PlayerId;

        var signedIn = new QuorlIdToken
        {
            atk = token.Data,
            rtk = "r",
            refreshExpiresAt = long.MaxValue,
        };
        session.Get<IQuorlIdEventsProvider>().SetResult(QuorlIdResult.Success(signedIn));
        session.Run(new AccountCommand.AddExtraAccount(token, AuthType.Device));
        var choice = Shown<ChoosePlayerProgressDialogData>(session);
        var chosen = choice.OnConfirm.Recorded();
        // Confirms without having selected a save, which must only show the hint. Closing the
        // dialog is then the refusal.
        choice.ContinueButton.Value.Click();
        choice.Close();

        Assert.Empty(chosen);
        Assert.True(choice.ShowHint);
        // A token left in the store would bring up the same choice at the next login.
        Assert.False(session.Get<QuorlIdRefreshTokenStorage>().HasValidToken());
        Assert.Equal(guest, session.ServerPlayer.PlayerId);
    }

    [Fact]
    public void A_guest_who_calls_off_linking_is_signed_in_again_once_each_time()
    {
        using var session = new Session();
        session.Get<StandInSettings>().PlatformUser = "Ann";
        var events = session.Get<IQuorlIdEventsProvider>();
        var token = new QuorlIdToken
        {
            atk = "a",
            rtk = "r",
            refreshExpiresAt = long.MaxValue,
        };
        events.PublishEvent(QuorlIdEvent.Guest);
        // The second round shows that each cancelled attempt causes a reconnect of its own, not
        // just the first.
        for (var attempt = 0; attempt < 2; attempt++)
        {
            events.SetResult(QuorlIdResult.Success(token));
            session.Frames();
            session.Get<IQuorlIdGameService>().CancelAuthorize();
            session.Frames();
            // The list is evaluated from left to right: the first return to the game reconnects,
            // the next one must not.
            Assert.Equal([true, false], [ReconnectsOnReturn(), ReconnectsOnReturn()]);
        }

        // Sends the game to the background and back, and tells whether it went offline within
        // three frames. It then waits for the connection, so that the next call starts online.
        bool ReconnectsOnReturn()
        {
            session.Host.App.Paused = true;
            session.Host.App.Paused = false;
            session.Frames(3);
            var reconnects = !session.IsOnline;
            session.Until(() => session.IsOnline);
            return reconnects;
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_login_that_is_taken_leads_to_the_save_that_the_player_chooses(bool choosesOwner)
    {
        using var session = new Session();
        // Must be read before LinkAndChangeDevice, after which session.Player is the new guest.
        var owner = session.Player.PlayerId;
        var token = LinkAndChangeDevice(session);
        var chosen = choosesOwner ? owner : session.Player.PlayerId;

        session.Run(new AccountCommand.AddExtraAccount(token, AuthType.Device));
        // The guest's own save is at index 0 and that of the login's owner at index 1.
        var choice = Shown<ChoosePlayerProgressDialogData>(session);
        ((PlayerProgressLabelPresentationModel)choice.Collection.Items[choosesOwner ? 1 : 0]).SelectionModel.OnClick();
        choice.ContinueButton.Value.Click();
        // The player's id alone would not do: if the guest's save is chosen, it matches from the
        // beginning. The login must have become silent as well.
        session.Until(() =>
            session.IsOnline && session.Get<IQuorlIdGameService>().IsSilentLogin() && session.Player.PlayerId == chosen
        );

        session.Start();
        Assert.Equal(chosen, session.Player.PlayerId);
    }

    [Fact]
    public void A_game_without_pages_of_its_own_signs_in_through_the_browser()
    {
        using var session = new Session();
        string? opened = null;
        QuorlIdResult? result = null;
        var strategy = new LoopbackQuorlIdLoginStrategy(
            session.Get<ILocalizationProvider>(),
            (_, arguments) => (opened = arguments[^1]) != null
        );
        strategy.Login(
            session.Get<IAppSettings<QuorlIdSettings>>().Settings.Url,
            told => result = told,
            TestContext.Current.CancellationToken
        );

        using var browser = new HttpClient(new SocketsHttpHandler { UseProxy = false });
        // Not awaited here, so that the session goes on running while the request is under way.
        var visit = browser.PostAsync(
            opened,
            new FormUrlEncodedContent([new("name", "Ann")]),
            TestContext.Current.CancellationToken
        );
        // A failed request ends the wait too. The result is then still null, and the assertion
        // below fails without waiting for a time limit.
        session.Until(() => visit.IsFaulted || visit.IsCompleted && result != null);
        Assert.True(result?.IsSucces);
    }

    /// <summary>Links an account to the current player, and returns its token. The session goes on as a new guest, as
    /// on another device.</summary>
    static AuthToken LinkAndChangeDevice(Session session)
    {
        var token = session.Servers.Accounts.TokenFor("Ann");
        session.Run(new AccountCommand.AddExtraAccount(token, AuthType.Device));
        session.Settle();
        // Both the stored login and the user data must go. With the login left, the next start
        // would find the old player instead of making a guest.
        TwinFile.Delete(session.Get<KeyChainBinding>().KeyChainPath);
        session.Get<IUserDataCleaner>().Clean();
        session.Start();
        return token;
    }

    /// <summary>
    /// Doesn't wait: the dialog must already be the current one, and of exactly this type, not a
    /// derived one.
    /// </summary>
    static T Shown<T>(Session session)
        where T : BaseDialogData => Assert.IsType<T>(session.Get<IDialogDataQueue>().CurrentItem.Value);
}
