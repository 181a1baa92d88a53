using Engine.Injection;
using Kestro.Localization;
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Operations;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.State;
using static Pexa.Meta.Tests.SessionEconomy;

namespace Pexa.Meta.Tests;

public sealed class SeasonTests : IDisposable
{
    readonly Session _session = new();
    IMetaNavigator _navigator = null!;

    BaseDialogData? Shown => _session.Get<IDialogDataQueue>().CurrentItem.Value;

    public void Dispose() => _session.Dispose();

    [Fact]
    public void A_season_that_ends_on_the_screen_is_left_and_pays_what_was_earned_once()
    {
        _session.GrantPoints(RoadmapType.RM_FANDRA_PASS, 250);
        var season = _session.Player.FandraPassSeason.Id;
        var gold = _session.Balance(Gold);
        var menus = _session.OpenMenus();
        _navigator = menus.Get<IMetaNavigator>();
        Visit(ModuleName.FandraPass);
        _navigator.BuyBattlePass();
        _session.Get<IDialogDataQueue>().Enqueue(menus.Get<IFandraPassDialogFactory>().CreateBuyLevels());

        _session.Skip(TimeSpan.FromDays(28));
        _session.Until(() => Shown is RewardsDialogData && _session.Player.FandraPassSeason.Id == season + 1);
        _session.Until(() => _navigator.CurrentModule.Value?.ModuleName == ModuleName.Lobby);
        _session.AssertSamePlayer();

        Assert.Equal(gold + 200, _session.Balance(Gold));
        Assert.Equal(0, _session.Player.FandraPassSeason.Level);
    }

    [Fact]
    public void The_plus_pass_promises_the_levels_that_are_left_and_goes_when_there_are_none()
    {
        var menus = _session.OpenMenus();
        _session.GrantPoints(RoadmapType.RM_FANDRA_PASS, 2800);
        var almostDone = OpenPurchase();
        Assert.Equal(FandraPassDialogData.WITH_PLUS, almostDone.State);
        var promise = Assert.Single(almostDone.PaidPlusReward.Recorded());
        Assert.Contains("+2<", promise.Resolve(_session.Get<ILocalizationProvider>()));

        _session.GrantPoints(RoadmapType.RM_FANDRA_PASS, 200);
        Assert.Equal(FandraPassDialogData.WITHOUT_PLUS, OpenPurchase().State);

        FandraPassDialogData OpenPurchase() =>
            Assert.IsType<FandraPassDialogData>(menus.Get<IFandraPassDialogFactory>().CreatePurchase());
    }

    [Fact]
    public void The_season_is_announced_after_five_matches_and_never_again()
    {
        PlayedMatches(4);
        _navigator = _session.OpenMenus().Get<IMetaNavigator>();
        Assert.Empty(AnnouncementsOfThreeVisits());

        PlayedMatches(5);
        Assert.Single(AnnouncementsOfThreeVisits(), "season_start_title");

        _session.Settle();
        _session.Quit();
        _session.Start();
        _navigator = _session.OpenMenus().Get<IMetaNavigator>();
        Assert.Empty(AnnouncementsOfThreeVisits());
    }

    void PlayedMatches(int count) => _session.Run(new CheatCommand.ChangeBattleRating(0, 0, count));

    List<string?> AnnouncementsOfThreeVisits()
    {
        var titles = new List<string?>();
        for (var i = 0; i < 3; i++)
        {
            Visit(ModuleName.FandraPass);
            Visit(ModuleName.Lobby);
            for (; Shown != null; Shown.Close())
                if (Shown is SeasonEventPopupDialogData popup)
                    titles.Add(popup.Title.LabelValue);
        }
        return titles;
    }

    void Visit(ModuleName module)
    {
        _session.Frames(40);
        _navigator.ChangeModule(module);
        _session.Until(() => _navigator.CurrentModule.Value?.ModuleName == module);
    }
}
