/*
 * Checks which toy picture a hero card shows, both for the player's own card, scrolled by hand,
 * and for a stranger's profile pushed in through Update. Both tests record the card's streams
 * first and act afterwards, so the recorded lists begin with the value held at that moment and
 * gain an entry per change.
 */
using Pexa.Client.UI.BattleUI;
using Pexa.Common.Player;
using Pexa.Meta.PresentationModels;

namespace Pexa.Meta.Tests;

public sealed class VisitingCardTests : IDisposable
{
    readonly Session _session = new();

    public void Dispose() => _session.Dispose();

    [Fact]
    public void The_players_card_goes_once_through_all_their_toys_and_fades_the_one_before()
    {
        var card = _session.OpenMenus().Get<IHeroStatisticCardModelFactory>().CreateForPlayer();
        card.ScrollPickups();
        // One scroll has already happened, so entry 0 is a toy and the five scrolls below fill
        // entries 1 to 5.
        var shown = card.Pickup.Recorded();
        var fading = card.SecondaryPickup.Recorded();

        for (var i = 0; i < 5; i++)
            card.ScrollPickups();

        // Sorted, because only the set of five toys is fixed here, not their order.
        Assert.Equal([10, 20, 200, 210, 300], shown.Take(5).Select(toy => toy!.Id).Order());
        Assert.Equal(shown[0]!.Id, shown[5]!.Id);
        // The fading toy trails by one: null first, then shown[0] to shown[4].
        Assert.Equal(shown.Take(5).Prepend(null), fading);
    }

    /// <summary>
    /// Toy 2 without a usable skin falls back to picture 20. An unknown toy gives bare hands, even
    /// with the valid skin 24; null stands for the configured empty picture.
    /// </summary>
    [Theory]
    [InlineData(2, 24, "pickup/24")]
    [InlineData(2, -1, "pickup/20")]
    [InlineData(2, 9999, "pickup/20")]
    [InlineData(77, -1, null)]
    [InlineData(-1, 24, null)]
    public void A_strangers_toy_falls_back_to_its_plain_skin_and_then_to_bare_hands(int toy, int skin, string? picture)
    {
        var profile = _session.Services.Make<CoreProfileDataProvider>();
        var card = _session.Services.Make<CoreHeroStatisticCardModel>(profile);
        var shown = card.Pickup.Recorded();

        profile.Update(new SocialProfile(), new Name(), new PickupSkin { PickupId = toy, SkinId = skin });

        Assert.Null(shown[0]);
        Assert.Equal(picture ?? _session.Get<HeroCardConfig>().EmptyPickupImagePath, shown[1]!.Image);

        var hazard = new EnvironmentDeathCardData { Alias = "flattened", IconPath = "deaths/flat" };
        profile.Update(new SocialProfile(), new Name(), new PickupSkin { PickupId = toy, SkinId = skin }, hazard);
        // A hazard replaces the toy, also in the cases where the toy has a picture.
        Assert.Equal(("deaths/flat", "flattened"), (shown[2]!.Image, shown[2]!.PickupModel.Alias));
    }
}
