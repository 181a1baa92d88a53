using Kestro.QuibGF.State.Container;

namespace Pexa.Meta.State.Helpers;

public static class PlayerGachaHelper
{
    public static GachaBanner? GetGachaById(this GachaBanners banners, int bannerId) =>
        banners.BannersList.Find(banner => banner.Id == bannerId);

    /// <summary>Whether a banner is gone, has run out of time, or has no rolls left.</summary>
    public static bool IsGachaExpired(
        this GachaBanners banners,
        int bannerId,
        IServerTimeProvider timeProvider,
        GachaModel model
    )
    {
        if (banners.GetGachaById(bannerId) is not { } banner)
            return true;
        var end = banner.ExpireTime.Value;
        if (end > 0 && end < timeProvider.CurrentServerTimeMs())
            return true;
        return HasLimit(model) && banner.RollCount >= model.TotalRollsCount;
    }

    /// <summary>Whether the banner has fewer rolls left than the button would use.</summary>
    public static bool IsRollButtonLimited(
        this IReadOnlyStateContainer<Player> container,
        GachaRollSettings buttonSettings,
        GachaModel gachaModel,
        int gachaId
    )
    {
        if (!HasLimit(gachaModel) || container.State.GachaData.GetGachaById(gachaId) is not { } banner)
            return false;
        return gachaModel.TotalRollsCount - banner.RollCount < buttonSettings.RollsCount;
    }

    /// <summary>Gives the number of rolls on a banner, now and after each change. For a banner without a limit, the
    /// stream never gives a value.</summary>
    public static IObservable<int> GetRollsCount(
        this IReadOnlyStateContainer<Player> container,
        GachaModel gachaModel,
        int gachaId
    ) =>
        HasLimit(gachaModel)
            ? container.Observe(player => player.GachaData.GetGachaById(gachaId)?.RollCount ?? 0)
            : Observable.Never<int>();

    public static IEnumerable<GachaButton> GetUnclaimedGachaButtons(this IReadOnlyStateContainer<Player> container) =>
        new FlatBufferToEnumerable<Player, GachaButton>(
            container,
            (player, i) => player.GachaData.FreeToTake(i),
            player => player.GachaData.FreeToTakeLength,
            EmptyHelper.IsEmpty
        );

    static bool HasLimit(GachaModel model) => model.TotalRollsCount >= 1;
}
