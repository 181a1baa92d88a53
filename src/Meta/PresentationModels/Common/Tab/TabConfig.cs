/*
 * Maps the kinds of tabs to text colours and caption aliases. Each section enum has its own
 * dictionary, and the alias getters share AliasIn for the lookup and its fallback. A colour type
 * without an entry gets white.
 */
namespace Pexa.Meta.PresentationModels;

public enum TabColorType
{
    Black,
    White,
}

public enum SettingSection
{
    MobileControls,
    Gamepad,
    Keyboard,
    Game,
    Audio,
    Video,
}

public enum ProfileSectionType
{
    Avatar,
    Frame,
    Background,
}

/// <summary>The colours and captions of tabs. The alias of a section that isn't listed is the section's name.</summary>
public sealed class TabConfig
{
    public Dictionary<TabColorType, Color> Colors = [];
    public Dictionary<pexaDTO.ShopType, string> ShopAliases = [];
    public Dictionary<SettingSection, string> SettingAliases = [];
    public Dictionary<ProfileSectionType, string> ProfileAliases = [];
    public Dictionary<QuestType, string> QuestsAliases = [];

    public Color GetTextTabColor(TabColorType type) => Colors.GetValueOrDefault(type, Color.White);

    public string GetShopAlias(pexaDTO.ShopType section) => AliasIn(ShopAliases, section);

    public string GetSettingsAlias(SettingSection section) => AliasIn(SettingAliases, section);

    public string GetProfileAlias(ProfileSectionType section) => AliasIn(ProfileAliases, section);

    public string GetQuestAlias(QuestType section) => AliasIn(QuestsAliases, section);

    /// <summary>
    /// A missing or null entry falls back to the name of the enum member, so Audio without a row
    /// gives "Audio". Renaming a member therefore changes that fallback too.
    /// </summary>
    static string AliasIn<T>(Dictionary<T, string> aliases, T section)
        where T : notnull => aliases.GetValueOrDefault(section) ?? $"{section}";
}
