/*
 * Tests the locker, where heroes are upgraded, styled and given items. The tests click the models
 * as a player would, then compare what the dialog queue, the player's state and the models report.
 * Several end by checking that the session still agrees on the player, since a look or a slot is
 * changed ahead of any confirmation. Hero, Worn and Dialog are read afresh at each use, so a value
 * needed later must be kept in a local.
 */
using Engine.Injection;
using Pexa.Meta.Models.Hero;
using Pexa.Meta.Operations;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.State;
using Pexa.Utils.GridNavigator;

namespace Pexa.Meta.Tests;

public sealed class LockerTests : IDisposable
{
    const int Pip = 1;
    const int Token = 3;

    readonly Session _session = new();
    readonly Container _menus;

    public LockerTests() => _menus = _session.OpenMenus();

    IHeroUnitModel Hero => _session.Ask(new HeroQuery.GetHeroUnitById(Pip));
    HeroCustomizationSettings Worn =>
        HeroCustomizationSettings.GetHeroSettings(_session.Player.GetHeroById(Pip)!.Value);
    BaseDialogData? Dialog => _menus.Get<IDialogDataQueue>().CurrentItem.Value;

    public void Dispose() => _session.Dispose();

    [Fact]
    public void The_upgrade_button_goes_through_its_states_up_to_prestige()
    {
        using var upgrade = _menus.Make<CustomizationUpgradeModel>();
        // The first upgrade can be paid from what a new player has; afterwards both cards and gold
        // are short.
        Assert.Equal(VisualStateUpgrade.HaveCardsHaveCurrency, State());
        Buy();
        Assert.Equal(VisualStateUpgrade.NoCardsNoCurrency, State());

        _session.Grant(
            new()
            {
                Cards =
                {
                    new pexaDTO.HeroCard { HeroId = Pip, Count = 30 },
                },
            }
        );
        // The 30 cards cover the second upgrade, so only gold is missing, and the 200 given next
        // are used up exactly, as the balance at the end shows.
        Assert.Equal(VisualStateUpgrade.HaveCardsNoCurrency, State());
        Give(SessionEconomy.Gold, 200);
        Buy();
        Assert.Equal(VisualStateUpgrade.PrestigeNoTokens, State());

        // Two tokens are enough for prestige, after which the button has nothing left to offer.
        Give(Token, 2);
        Assert.Equal(VisualStateUpgrade.PrestigeHaveTokens, State());
        Buy();
        Assert.Equal(VisualStateUpgrade.Inactive, State());
        Assert.Equal(1, Hero.Prestige);
        Assert.Equal(0, _session.Balance(SessionEconomy.Gold));
        _session.AssertSamePlayer();

        // The model doesn't follow the hero by itself here: it is handed the present one before
        // its state is read.
        VisualStateUpgrade State()
        {
            upgrade.SelectOrUpdateHero(Hero);
            return upgrade.VisualState.Value;
        }

        // Goes the whole way of a purchase: the click opens the question, buying and closing it
        // leads to the result window, and that is closed too. A window left open would still be
        // the current dialog at the next purchase.
        void Buy()
        {
            upgrade.SelectOrUpdateHero(Hero);
            upgrade.Click();
            var question = Assert.IsType<UpgradeDialogData>(Dialog);
            question.Buy();
            question.Close();
            _session.Until(() => Dialog is UpgradeWindowDialogData);
            _session.Frames(2);
            Dialog!.Close();
        }
    }

    [Theory]
    [InlineData("button_discard", false)]
    [InlineData("button_save", true)]
    public void A_changed_look_stays_only_when_it_is_saved(string answer, bool stays)
    {
        var before = Worn;
        var window = OpenStyleWindow();
        // The click puts the colour on at once, before anything is saved, so discarding has to
        // restore the old look.
        ElementsOf(window.HairColors)[5].Click();
        var changed = Worn;
        Assert.NotEqual(before.HairColor, changed.HairColor);

        // The window refuses to close while there are unsaved changes and puts the question in
        // front instead.
        Assert.False(window.TryClose());
        var buttons = Assert.IsType<MessagePopupData>(Dialog).PoolableButtonsModel.ButtonModels;
        // The button is found by its label key, so the order of the buttons doesn't matter.
        buttons.Single(button => button.LabelModel!.Value!.LabelValue == answer).Click();

        _session.Until(() => Dialog == null);
        Assert.Equal(stays ? changed : before, Worn);
        _session.AssertSamePlayer();
    }

    [Fact]
    public void A_locked_shader_is_not_worn_along_with_the_next_colour()
    {
        var player = new HonestPlayer(_session);
        // Enough cards and gold for two upgrades; the shader must still be locked after them.
        _session.Grant(
            new()
            {
                Cards =
                {
                    new pexaDTO.HeroCard { HeroId = Pip, Count = 30 },
                },
            }
        );
        Give(SessionEconomy.Gold, 200);
        player.LevelUp();
        player.LevelUp();
        var window = OpenStyleWindow();
        var shader = ElementsOf(window.Shaders)[1];
        Assert.True(shader.Locked);

        // Hovering and clicking tries the locked shader on. The colour chosen next must be kept
        // without taking the shader along.
        shader.HighlightModel.OnHoverEnter();
        shader.Click();
        ElementsOf(window.SkinColors)[5].Click();

        Assert.NotEqual(0, Worn.SkinColor);
        Assert.Equal(0, Worn.ShaderId);
    }

    [Fact]
    public void An_item_that_is_moved_on_the_wheel_leaves_its_old_slot()
    {
        // This id names the emoji within its kind only, so the search below compares the type as
        // well.
        const int Grin = 1;
        using var dialog = new CustomizeWheelDialogData(
            Grin,
            CustomizationWheelType.Emoji,
            CustomizeWheelWindowState.Edit,
            _menus.Get<IWheelCustomizationCardFactory>(),
            _menus.Get<Kestro.Mediator.IMediator>(),
            _menus.Get<PlayerState>(),
            _menus.Get<Kestro.Localization.ILocalizationProvider>()
        );

        dialog.WheelModel.Recorded()[0].Cells[6].Click();

        var grins = _session
            .Player.GetEquippedWheelCustomization()
            .Where(slot => slot.Value is { Id: Grin, Type: CustomizationWheelType.Emoji });
        // One entry, and it is cell 6: a copy left in the old slot would add a second key.
        Assert.Equal([6], grins.Select(slot => slot.Key));
        _session.AssertSamePlayer();
    }

    [Fact]
    public void A_step_from_a_card_that_was_folded_away_lands_on_its_header()
    {
        using var toys = _menus.Make<PickupsCustomizationSectionModel>();
        var lists = toys.CollectionModel.Recorded();
        var buttons = toys.BottomButtonModel.Recorded();
        var header = (IPickupsSubsectionPresentationModel)lists[0].Items[0];

        // Clicking the header folds its section, which takes two cards out of the list, the
        // selected one among them.
        header.Click();
        Assert.Equal(lists[0].Items.Count - 2, lists[^1].Items.Count);
        // The step starts from a card that is no longer listed, so the header takes the selection;
        // a header has no bottom button.
        toys.Navigate(GridNavDirection.Right);

        Assert.True(header.Selected.Value);
        Assert.Null(buttons[^1]);
    }

    /// <summary>
    /// Takes the first list published, so the section must have one ready on subscription.
    /// </summary>
    static List<ICustomizationElementPresentationModel> ElementsOf(IObservable<CommonCollectionModel?> list) =>
        [.. list.Recorded()[0]!.Items.Cast<ICustomizationElementPresentationModel>()];

    void Give(int currency, int amount) =>
        _session.Grant(
            new()
            {
                Currencies =
                {
                    new pexaDTO.Currency { Type = currency, Amount = amount },
                },
            }
        );

    /// <summary>
    /// Builds the model by hand and opens the window through the dialog queue, where it must be the
    /// current dialog at once.
    /// </summary>
    CustomizeWindowDialogData OpenStyleWindow()
    {
        new CustomizationApplyModel(
            _menus.Get<IDialogDataQueue>(),
            _menus.Make<CustomizeWindowDialogDataFactory>()
        ).ShowCustomizationWindow(Pip);
        return Assert.IsType<CustomizeWindowDialogData>(Dialog);
    }
}
