using Engine.Injection;
using Engine.UI;
using Pexa.Meta.Operations;
using Pexa.Meta.Platform.MetaInputService;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Presenters.Common;
using ShopType = pexaDTO.ShopType;

namespace Pexa.Meta.Tests;

/// <summary>Views that need a player, and that the shipped tables show on some days only, or never. So no journey can open them.</summary>
public sealed class SpareViewTests : IDisposable
{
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
        var offers = ((ShopType[])[ShopType.DailyShop, ShopType.SkinUpgradesShop, ShopType.CurrenciesShop])
            .SelectMany(shop => _session.Ask(new ShopQuery.GetOffers(shop)))
            .Where(offer => offer.Price != null)
            .ToList();
        var cells = (
            from offer in offers
            from isSmall in (bool[])[false, true]
            select (Offer: offer, Model: factory.CreateOffer(offer, new(ShopType.PromoShop, [], IsSmall: isSmall))!)
        )
            .Append((Offer: offers[0], Model: factory.CreateComplexOffer(offers[0], new(ShopType.PromoShop, []))))
            .DistinctBy(cell => cell.Model.Type)
            .ToList();

        Assert.Equal(13, cells.Count);
        Assert.All(cells, cell => Assert.Contains($"{cell.Offer.Price!.Amount}", TextsOf(cell.Model)));
        Assert.Empty(_errors.Lines);
    }

    [Fact]
    public void A_row_for_a_login_offers_to_connect_until_it_is_connected()
    {
        Assert.Contains("Connect", TextsOf(new ConnectSettingsElementModel(LabelModel.Literal("Club"), false)));
        Assert.DoesNotContain("Connect", TextsOf(new ConnectSettingsElementModel(LabelModel.Literal("Club"), true)));
    }

    [Fact]
    public void A_dialog_can_put_a_price_on_its_button()
    {
        var button = new PoolableButtonWithPricePresentationModel(
            [new pexaDTO.Currency { Type = CurrencyConstants.GOLD, Amount = 75 }],
            UiKeyCommand.Confirm,
            _session.Mediator,
            _session.Get<State.PlayerState>(),
            _menus.Get<IMetaNavigator>(),
            LabelModel.Alias("confirm")
        );
        Assert.Contains("75", TextsOf(button));
    }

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
