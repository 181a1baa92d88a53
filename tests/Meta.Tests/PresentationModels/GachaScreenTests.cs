/*
 * Runs the gacha screen model against a whole game session. Each test first prepares the player
 * with grants, commands or clock skips, then lets Open build the screen, and reads its observables
 * through recorded lists whose last entry is the current value. The last test opens no gacha
 * screen and checks the player data after a restart instead. The session belongs to the test class
 * and is disposed after each test.
 */
using Engine.Injection;
using Pexa.Meta.Operations;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.State.Helpers;
using Pexa.Utils.GridNavigator;
using AdPlace = pexaDTO.AdPlace;

namespace Pexa.Meta.Tests;

public sealed class GachaScreenTests : IDisposable
{
    const int Welcome = 1;
    const int Classic = 2;
    const int Key = 7;

    readonly Session _session = new();

    public void Dispose() => _session.Dispose();

    [Fact]
    public void The_last_roll_closes_a_limited_banner_in_front_of_the_player()
    {
        _session.Grant(
            new()
            {
                Currencies =
                {
                    new pexaDTO.Currency { Type = Key, Amount = 2 },
                },
            }
        );
        var roll = _session.Ask(new GachaQuery.GetGachaSettings(Welcome)).RollButtonSettings[0];
        // Four rolls are run as commands before the screen opens, so that the fifth, made by the
        // click below, is the one after which the window turns Inactive.
        for (var i = 0; i < 4; i++)
            _session.Run(new GachaCommand.RollGachaCommand(Welcome, roll, roll.Price));
        _session.AcceptOrders();
        using var gacha = Open(Welcome);
        var states = gacha.WindowState.Recorded();
        var buttons = gacha.RollButtons.Recorded();
        // Holds on to the banner that is selected now, so that its own state can be read after the
        // roll, whatever the screen selects by then.
        var banner = (GachaItemPresentationModel)gacha.BannersCollectionModel.Recorded().Single()!.Selected!;
        Assert.Equal(SliderState.Reward, gacha.GachaGuaranteedDropModel.Recorded().Single()!.State);

        buttons[^1].Single().ButtonModel.Click();
        // The click on the roll button brings up a message popup, and its first button has to be
        // clicked as well before the window state can be waited for.
        _session.AwaitDialog<MessagePopupData>().PoolableButtonsModel.ButtonModels[0].Click();
        _session.Until(() => states[^1] == GachaWindowState.Inactive);

        Assert.Equal(0, _session.Balance(Key));
        Assert.Equal("Inactive", banner.State.Value);
        Assert.False(buttons[^1].Single().ButtonModel.ActiveState);
    }

    [Fact]
    public void The_weekly_banner_ends_on_time_and_the_stick_passes_over_it()
    {
        using var gacha = Open(bannerId: 404);
        var titles = gacha.DetailsTitle.Recorded();
        var states = gacha.WindowState.Recorded();
        gacha.BannersCollectionModel.Recorded();
        Assert.Equal(Welcome, titles[^1].GachaId);

        gacha.Navigate(GridNavDirection.Down);
        _session.Skip(TimeSpan.FromDays(7));
        _session.Until(() => states[^1] == GachaWindowState.Inactive);

        // With the weekly banner ended, one Up leads from Classic straight to Welcome.
        gacha.Navigate(GridNavDirection.Down);
        gacha.Navigate(GridNavDirection.Up);
        Assert.Equal(Classic, titles[^1].GachaId);
        gacha.Navigate(GridNavDirection.Up);
        Assert.Equal(Welcome, titles[^1].GachaId);
    }

    [Fact]
    public void A_roll_that_an_ad_paid_for_is_made_up_at_the_next_start()
    {
        var button = new pexaDTO.GachaButton { BannerId = Classic, ButtonIndex = 2 };
        var loot = _session.Ask(new AdvertisementQuery.GenerateAdvertisingLoot(AdPlace.AdGacha));
        // The test runs no roll command itself. The RollCount of 1 awaited below has to come from
        // what the game does with the confirmed ad.
        _session.Run(new AdvertisementCommand.ConfirmAdvertisement(AdPlace.AdGacha, button, loot));
        _session.Settle();
        _session.Quit();
        _session.Start();

        _session.OpenMenus();
        _session.Until(() => _session.Player.GachaData.GetGachaById(Classic)?.RollCount == 1);

        Assert.Empty(_session.ServerPlayer.GachaData.FreeToTake);
    }

    /// <summary>
    /// The id is a wish, not a guarantee: with 404 the screen starts on Welcome. The caller has to
    /// dispose the model.
    /// </summary>
    GachaModuleModel Open(int bannerId)
    {
        var menus = _session.OpenMenus();
        var details = menus.Make<GachaDetailsDialogDataFactory>();
        var gacha = menus.Make<GachaModuleModel>(new GachaBannersArgs(bannerId), details);
        gacha.Initialize();
        return gacha;
    }
}
