using pexaDTO;

namespace Pexa.Servers;

/// <summary>The gacha's banners and their buttons.</summary>
static class Banners
{
    public sealed record Button(int RollQuantity, Price? Price, bool WithAd);

    sealed record Settings(int TotalNumberOfRolls, Button? FirstButton, Button? SecondButton, Button? ThirdButton);

    /// <summary>Replaces the banners by those that are open now. Banners that stay open keep their roll
    /// count.</summary>
    public static void Refresh(MetaCall call)
    {
        var gacha = call.Player.GachaData;
        var open = call.Rules.Call<Opening[]>("currentBanners", call.DueTime);
        gacha.Banners.ReplaceWith(
            open.Select(banner => new GachaBanner
            {
                Id = banner.Id,
                ExpireTime = Stamp.At(banner.EndsAt),
                RollCount = gacha.Banners.FirstOrDefault(old => old.Id == banner.Id)?.RollCount ?? 0,
            })
        );
        gacha.FreeToTake.RemoveAll(button => open.All(banner => banner.Id != button.BannerId));
    }

    public static GachaBanner? Find(Player player, GachaButton button) =>
        player.GachaData.Banners.FirstOrDefault(banner => banner.Id == button.BannerId);

    /// <summary>Returns the button that was pressed; null if the player's banners have no such button, or too few rolls
    /// are left for it.</summary>
    public static Button? FindButton(MetaCall call, GachaButton? pressed)
    {
        if (pressed == null || Find(call.Player, pressed) is not { } banner)
            return null;
        var settings = call.Rules.Call<Settings>("getGachaBannerSettings", new { gachaBannerId = banner.Id });
        Button?[] buttons = [settings.FirstButton, settings.SecondButton, settings.ThirdButton];
        var button = buttons.ElementAtOrDefault(pressed.ButtonIndex);
        var isUsedUp =
            settings.TotalNumberOfRolls > 0 && banner.RollCount + button?.RollQuantity > settings.TotalNumberOfRolls;
        return isUsedUp ? null : button;
    }
}
