namespace Pexa.Meta.Models.Navigators;

/// <summary>The screens of the menus. The rules name them by these numbers.</summary>
public enum ModuleName
{
    Lobby,
    Customization,
    FandraPass,
    QuestsFandraPass,
    Shop,
    Roadmap,
    Settings,
    Profile,
    Gacha,
    Story,
}
