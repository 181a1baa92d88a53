namespace Pexa.Meta.State;

public static class PlayerStateHelper
{
    public static string GetDisplayName(this Player player) => player.DisplayNameText;

    public static string GetCountryCode(this Player player) => player.CountryCodeText;

    public static string? GetCompanyName(this Player player) => NullIfEmpty(player.AppsFlyer.CampaignText);

    public static string? GetCrossPromo(this Player player) => NullIfEmpty(player.AppsFlyer.CrossPromoText);

    public static IReadOnlyDictionary<string, string> GetSettings(this Player container)
    {
        var settings = new Dictionary<string, string>();
        foreach (var (key, value) in container.Settings.SettingsList.Select(DtoConverter.ToDto))
        {
            if (key == PlayerStateConstants.EMPTY_STR)
                continue;
            if (settings.ContainsKey(key))
                Log.Warning($"Two settings have a key that begins with '{key}'. The later one counts.");
            settings[key] = value;
        }
        return settings;
    }

    static string? NullIfEmpty(string text) => text == PlayerStateConstants.EMPTY_STR ? null : text;
}
