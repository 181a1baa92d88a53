/*
 * Each test gets its own player session, with the menus already opened by the constructor, and
 * takes factories and services from the session or from the menu container. A view is put on the
 * first canvas, usually given a few frames to settle, and then judged by its labels, sizes or
 * running components. TextsOf does this for a presentation model and returns the texts on show,
 * and PriceButton makes the button model for the two tests about prices on buttons.
 */
using Engine.Injection;
using Engine.Rendering;
using Engine.UI;
using Pexa.Meta.Operations;
using Pexa.Meta.Platform.MetaInputService;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Presenters.Common;
using Pexa.Meta.Presenters.Shop;
using Pexa.Meta.State;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.Tests;

/// <summary>Tests views that need a player, and that the shipped tables show only on some days or never, so that no
/// journey can open them.</summary>
public sealed class SpareViewTests : IDisposable
{
    /// <summary>
    /// Field initialisers run in order, so this exists before the session starts, and Dispose ends
    /// it after the session. It therefore spans the session's start and shutdown.
    /// </summary>
    readonly LoggedErrors _errors = new();
    readonly Session _session = new();
    readonly Container _menus;

    public SpareViewTests() => _menus = _session.OpenMenus();

    public void Dispose()
    {
        _session.Dispose();
        _errors.Dispose();
    }

    [Fact]
    public void Every_kind_of_offer_shows_its_price_in_both_sizes()
    {
        var factory = _menus.Get<IShopOfferModelFactory>();
        // Offers without a price are dropped because the check below reads Price.Amount, and
        // offers the player already owns are dropped too.
        var offers = ((ShopType[])[ShopType.DailyShop, ShopType.SkinUpgradesShop, ShopType.CurrenciesShop])
            .SelectMany(shop => _session.Ask(new ShopQuery.GetOffers(shop)))
            .Where(offer => offer.Price != null && !offer.Loot.IsOwnedBy(_session.Player))
            .ToList();
        // DistinctBy keeps the first cell of each type, so many offers shrink to one example per
        // type. The complex cell comes last and counts only if no earlier cell has its type.
        var cells = (
            from offer in offers
            from isSmall in (bool[])[false, true]
            select (Offer: offer, Model: factory.CreateOffer(offer, new(ShopType.PromoShop, [], IsSmall: isSmall))!)
        )
            .Append((Offer: offers[0], Model: factory.CreateComplexOffer(offers[0], new(ShopType.PromoShop, []))))
            .DistinctBy(cell => cell.Model.Type)
            .ToList();

        // Checking the prices alone would not notice a type that went missing, so the number of
        // types is fixed. It changes when the shop tables or the factory yield another set of
        // types.
        Assert.Equal(13, cells.Count);
        // The amount must equal the whole text of a label, so 1200 is not found in a label that
        // reads 1,200.
        Assert.All(cells, cell => Assert.Contains($"{cell.Offer.Price!.Amount}", TextsOf(cell.Model)));
        Assert.Empty(_errors.Lines);
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 16)]
    public void Two_cells_can_share_a_column_instead_of_two_holders(bool hasTopPadding, float headroom)
    {
        var model = new DoubleOfferSlotModel(hasTopPadding, useHolders: false)
        {
            TopItem = new ConnectSettingsElementModel(LabelModel.Literal("Above"), false),
            BottomItem = new ConnectSettingsElementModel(LabelModel.Literal("Below"), false),
        };
        var view = (DoubleSlotContainerControl)
            _menus.Get<IPoolableControlsFactory>().Create(model, _session.UI.Canvases[0].Object);
        _session.Frames(5);

        var column = view.Column.Get<RectTransform>()!;
        // The first child of the column is not one of the two cells, so it is skipped.
        var cells = view.Column.Children.Skip(1).Select(cell => cell.Get<RectTransform>()!).ToList();
        // Both numbers are heights in the column's own space: its upper edge and the upper edge of
        // the first cell. The difference is the padding, 0 or 16.
        Assert.Equal(headroom, column.Rect.Max.Y - TopOf(cells[0]));
        // The second cell starts exactly one cell height below the first, so there is neither a
        // gap nor an overlap.
        Assert.Equal(cells[0].Size.Y, TopOf(cells[0]) - TopOf(cells[1]));

        static float TopOf(RectTransform cell) => cell.LocalPosition.Y + cell.Rect.Max.Y;
    }

    [Fact]
    public void An_offer_can_have_a_gradient_on_its_ground_and_one_on_a_sheet()
    {
        var plate = _session.UI.Views!.Create<OfferPlate>(
            "shop/offers/Stand",
            _session.UI.Canvases[0].Object,
            _menus.Inject
        );
        var visual = _session
            .Ask(new ShopQuery.GetOffers(ShopType.DailyShop))
            .Select(offer => offer.Visual)
            .First(visual => visual?.BgGradient != null)!;
        var sheet = new Models.Profile.Gradient(0, [new(Color.White, 0)], []);

        plate.Paint(visual with { MainGradient = sheet });
        Assert.Equal(visual.BgGradient!.Colors, plate.BgGradient.Gradient.Colors);
        Assert.Equal(sheet.Colors, plate.MainGradient.Gradient.Colors);
        Assert.True(plate.MainGradient.IsRunning);

        // The copy made by the with expression left this visual unchanged. Painting it on the same
        // plate must switch off the main gradient that the previous paint started, as a plate may
        // show one offer after another.
        plate.Paint(visual);
        Assert.False(plate.MainGradient.IsRunning);
    }

    [Fact]
    public void A_row_for_a_login_offers_to_connect_until_it_is_connected()
    {
        // Whole texts are compared, so a label reading Connected would not count as Connect in
        // either check.
        Assert.Contains("Connect", TextsOf(new ConnectSettingsElementModel(LabelModel.Literal("Club"), false)));
        Assert.DoesNotContain("Connect", TextsOf(new ConnectSettingsElementModel(LabelModel.Literal("Club"), true)));
    }

    [Fact]
    public void A_dialog_can_put_a_price_on_its_button()
    {
        var button = PriceButton(new pexaDTO.Currency { Type = CurrencyConstants.GOLD, Amount = 75 });
        Assert.Contains("75", TextsOf(button));
    }

    [Fact]
    public void A_button_can_cost_several_currencies()
    {
        var key = _session
            .UI.Views!.Create<RectTransform>("kit/Key", _session.UI.Canvases[0].Object, _menus.Inject)
            .Object;
        // The control is put together by hand from two templates: the key supplies the button and
        // the row, created as a child of the key, holds the prices. The templates are injected as
        // they are created, but this added component needs its own Inject call once its parts are
        // set.
        var button = key.Add<ButtonWithPriceCollectionControl>();
        button.Button = key.Get<Button>()!;
        button.Collection = _session.UI.Views.Create<CommonCollectionControl>("kit/Row", key, _menus.Inject);
        _menus.Inject(button);

        button.SetBinding(
            PriceButton(
                new() { Type = CurrencyConstants.GOLD, Amount = 75 },
                new() { Type = SessionEconomy.Ruby, Amount = 4 }
            )
        );
        _session.Frames(5);

        // Hidden labels are left out, so the row must show exactly these two amounts, in the order
        // in which the prices were passed.
        Assert.Equal(
            ["75", "4"],
            Kit.All<Label>(button.Collection.Object, hiddenToo: false).Select(label => label.Text)
        );
    }

    [Fact]
    public void The_probe_of_the_renderer_shows_its_picture()
    {
        var holder = _session.UI.Stage.Create("Probe", _session.UI.Canvases[0].Object);
        var probe = holder.Add<TestCharacterRendererInCore>();
        // The picture is assigned before RenderCharacter is called, because the rendered texture
        // is expected on it.
        probe.Image = holder.Add<RawImage>();
        _menus.Inject(probe);

        probe.RenderCharacter();
        _session.Frames(5);

        Assert.NotNull(probe.Image.Texture);
        Assert.Empty(_errors.Lines);
    }

    [Fact]
    public void A_rendered_hero_taunts_until_stopped_and_leaves_the_slot_when_unloaded()
    {
        const int slot = 7;
        var renderer = _menus.Get<ICharacterRenderer>();
        renderer.SetAndLoadCharacter(default, slot);
        // The taunt is requested while the hero is still loading, as the next check shows. The
        // renderer has to remember the request and start the taunt once the hero is there.
        renderer.ShowTaunt(0, id: slot);
        Assert.Equal(SkinLoadedStatus.NotLoaded, renderer.GetLoadedStatus(slot));
        _session.Until(() => State() == (SkinLoadedStatus.Loaded, true));

        renderer.StopTaunt(slot);
        // Stopping the taunt must not unload the hero, so the wait is for both values together.
        _session.Until(() => State() == (SkinLoadedStatus.Loaded, false));

        renderer.UnloadCharacter(slot);
        _session.Frames(3);
        Assert.Equal((SkinLoadedStatus.NotLoaded, false), State());
        Assert.Empty(_errors.Lines);

        (SkinLoadedStatus, bool) State() => (renderer.GetLoadedStatus(slot), renderer.GetTauntPlayingState(slot));
    }

    [Fact]
    public void Three_buttons_stay_within_a_message_box()
    {
        var buttons = new PoolableButtonsPresentationModel(
            ButtonPresentationModel.YesButton,
            ButtonPresentationModel.YesButton,
            ButtonPresentationModel.YesButton
        );
        _session
            .Get<IDialogDataQueue>()
            .Enqueue(new MessagePopupData(LabelModel.Literal("Title"), LabelModel.Literal("Text"), buttons));
        // The message goes through the dialog queue and does not open at once, so it gets more
        // frames than a view that is created directly.
        _session.Frames(60);

        var row = _session
            .UI.Canvases.Select(canvas => canvas.Object.Find<PoolableButtonsControl>())
            .First(found => found != null)!
            .Object;
        var window = row.Parent!.Get<RectTransform>()!;
        Assert.Equal(3, row.Children.Count);
        // Only the widths of the buttons are added up, not the gaps between them, so the upper
        // bound stays 100 short of the window. In a window 800 wide the sum must lie between 400
        // and 700. The lower bound fails if the buttons collapse.
        Assert.InRange(row.Children.Sum(button => button.Get<RectTransform>()!.Size.X), 400, window.Size.X - 100);
    }

    PoolableButtonWithPricePresentationModel PriceButton(params pexaDTO.Currency[] price) =>
        new(
            price,
            UiKeyCommand.Confirm,
            _session.Mediator,
            _session.Get<State.PlayerState>(),
            _menus.Get<IMetaNavigator>(),
            LabelModel.Alias("confirm")
        );

    /// <summary>
    /// Shows the model on the first canvas and returns the texts of the labels that are running
    /// after five frames. The texts are copied into a list before the view is released, since a
    /// lazy query would read the labels only afterwards.
    /// </summary>
    List<string> TextsOf(IPoolablePresentationModel model)
    {
        var view = _menus.Get<IPoolableControlsFactory>().Create(model, _session.UI.Canvases[0].Object);
        _session.Frames(5);
        List<string> texts =
        [
            .. Kit.All<Label>(view.Object).Where(label => label.IsRunning).Select(label => label.Text),
        ];
        view.Release();
        return texts;
    }
}
