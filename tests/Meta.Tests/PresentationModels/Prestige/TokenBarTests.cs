/*
 * Checks how prestige points turn into tokens, from the player's balance to the animation. A token
 * costs 100 points, and the exchange runs by itself once the menus are open, so the first tests
 * give points and wait for the counters to move. The third looks at the tokens that fly when a
 * pending order is opened. The last drives the widget alone by writing the points into
 * PlayerState.
 */
using System.Reactive;
using System.Reactive.Linq;
using Pexa.Meta.Models;
using Pexa.Meta.Operations;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.State;

namespace Pexa.Meta.Tests;

public sealed class TokenBarTests : IDisposable
{
    readonly Session _session = new();

    public void Dispose() => _session.Dispose();

    [Fact]
    public void Full_bars_become_tokens_up_to_the_limit_and_the_rest_follows_the_next_day()
    {
        _session.Run(new CheatCommand.CheatUnlockAllContent(3, 0));
        _session.OpenMenus();
        // Read after the unlock and before the grant, so that the differences below count the
        // exchanged tokens alone.
        var tokens = _session.Balance(CurrencyConstants.TOKENS);

        // 640 points would pay for six tokens, but the day's limit is five, which leaves 140. The
        // next day one more is exchanged and 40 remain.
        _session.Grant(new() { PrestigeTokenPoints = 640 });
        _session.Until(() => _session.Player.PlayerProgress.PrestigeTokensClaimed == 5);
        _session.AssertSamePlayer();
        Assert.Equal(tokens + 5, _session.Balance(CurrencyConstants.TOKENS));

        _session.Skip(TimeSpan.FromDays(1));
        _session.Until(() => _session.Player.PlayerProgress.PrestigeTokenPoints == 40);
        _session.AssertSamePlayer();
        Assert.Equal(tokens + 6, _session.Balance(CurrencyConstants.TOKENS));
    }

    [Fact]
    public void A_bar_that_grows_while_its_exchange_waits_is_exchanged_once_and_so_is_the_next()
    {
        _session.Run(new CheatCommand.CheatUnlockAllContent(3, 0));
        _session.OpenMenus();

        // Merged so that the 10 points are sent without waiting for the 100 to be dealt with. The
        // 110 pay for one token and leave 10; the 95 that follow make 105, which gives the second
        // token and leaves 5.
        _session.Await(Observable.Merge(Give(100), Give(10)));
        _session.Until(() => _session.Player.PlayerProgress.PrestigeTokensClaimed == 1);
        _session.Await(Give(95));
        _session.AssertSamePlayer();

        Assert.Equal(2, _session.Player.PlayerProgress.PrestigeTokensClaimed);
        Assert.Equal(5, _session.Player.PlayerProgress.PrestigeTokenPoints);

        // Hands back the running of the command as an observable instead of waiting for it, which
        // is what lets two of them be merged.
        IObservable<Unit> Give(int points) =>
            _session.Mediator.Dispatch(
                new CheatCommand.CheatLootCommand(new() { PrestigeTokenPoints = points }, false, default)
            );
    }

    [Fact]
    public void The_tokens_of_an_order_fly_in_its_window()
    {
        _session.Run(new CheatCommand.CheatUnlockAllContent(3, 0));
        var loot = new pexaDTO.Loot { PrestigeTokenPoints = 250 };
        loot.Currencies.Add(new pexaDTO.Currency { Type = CurrencyConstants.GOLD, Amount = 1 });
        // Given as pending, the loot waits as an order and comes up in a rewards dialog after the
        // menus have opened.
        _session.Run(new CheatCommand.CheatLootCommand(loot, Pending: true, default));
        var claims = _session.OpenMenus().Get<ICurrencyAnimationClaimModel>().CurrencyClaimObservable.Recorded();

        _session.AwaitDialog<RewardsDialogData>();
        _session.Until(() => TokensInFlight() > 0);
        _session.Settle();
        // Goes on for a while after the first token was seen, so that a surplus one would be
        // counted too. 250 points make two.
        _session.Frames(60);

        Assert.Equal(2, TokensInFlight());

        // Adds up all token claims recorded so far, including those whose flight is over.
        long TokensInFlight() =>
            claims.Where(claim => claim.Type == CurrencyConstants.TOKENS).Sum(claim => claim.Amount);
    }

    [Fact]
    public void A_bar_that_fills_sends_a_token_and_is_redrawn_only_when_that_has_arrived()
    {
        var state = _session.Get<PlayerState>();
        SetPoints(90);
        var widget = new TokenWidgetModel(state, _session.Mediator, allowedProgressState: true);
        var claims = widget.ClaimTokenAnimation.Recorded();
        var bars = widget.BarModels.Recorded();

        SetPoints(110);
        // Plays the exchange by hand: 100 of the 110 points are spent. The bar is not redrawn by
        // this, and the 10 appears when UpdateBarState is called.
        SetPoints(10);
        widget.UpdateBarState();

        Assert.Equal([(110, "")], claims);
        Assert.Equal(
            [(90, null), (90, 110), (10, null)],
            bars.Select(bar => (bar.Main.LabelValue, bar.Gain?.LabelValue))
        );

        void SetPoints(int points) => state.Change(player => player.PlayerProgress.PrestigeTokenPoints = points);
    }
}
