/*
 * Registers the menus' configuration from three kinds of source. MenuTables are loaded from the
 * content folder and also supply the cell sizes, the pool sizes come from a JSON file, and the
 * remaining records are found by their class name.
 */
using Pexa.Meta.Platform.Localization;
using Pexa.Meta.Prompts;

namespace Pexa.Meta.Installers;

/// <summary>Binds the configuration records of the menus, and the tables to which each feature adds its
/// views.</summary>
public sealed class MenuConfigsInstaller(ContentFolder content) : Installer
{
    public override void InstallBindings()
    {
        Container.Single(_ => MenuTables.Load(content));
        Container.Single<DialogTemplatePathConfig>().AsSelf();
        Container.Single<TooltipTemplatePathConfig>().AsSelf();
        // The file is read inside the factory, so when the config is built and not while bindings
        // are installed.
        Container.Single(scope => new PoolableControlPathConfig(scope.Get<MenuTables>(), ReadPoolSizes()));
        Container.Single(scope => SizesIn(scope.Get<MenuTables>()));
        Container.Single<ItemSizeProvider>();
        Container.Single<PoolableMaterialLoader>().AsSelf();

        // The class name gives the path: BlockUIConfig is loaded from
        // Configs/Presenters/BlockUIConfig.asset. If a class is renamed without its record, a
        // ContentException follows when the config is first needed.
        Container.Authored<BlockUIConfig>();
        Container.Authored<BottomPanelConfig>();
        Container.Authored<ButtonSoundsConfig>();
        Container.Authored<CoreLeaderboardConfig>();
        Container.Authored<ErrorAliasesConfig>();
        Container.Authored<GamePlayUIStatesConfig>();
        Container.Authored<HeroCardConfig>();
        Container.Authored<HeroShadersUiVisualConfig>();
        Container.Authored<KeyCodeIconsConfig>();
        Container.Authored<LabelColorConfig>();
        Container.Authored<MetaModuleVisualConfig>();
        Container.Authored<PickupMetaConfig>();
        Container.Authored<PoolableContainerConfig>();
        Container.Authored<PoolableMaterialConfig>();
        Container.Authored<RarityConfig>();
        Container.Authored<RewardSpriteSymbolsConfig>();
        Container.Authored<RichTextFallbackFontsConfig>();
        Container.Authored<ScrollsConfig>();
        Container.Authored<TabConfig>();
        Container.Authored<UIAnimationsConfig>();
        Container.Authored<UiControlsSettingsConfig>();
    }

    /// <summary>
    /// Cells without a size are left out. Of two rows, one with a Size and one with null, only the
    /// first gets an entry.
    /// </summary>
    static ItemsSizeConfig SizesIn(MenuTables tables) =>
        new(
            tables.Cells.Where(row => row.Value.Size != null).ToDictionary(row => row.Key, row => row.Value.Size!.Value)
        );

    /// <summary>
    /// Maps each component type to its pool size in each scene.
    /// </summary>
    Dictionary<PoolableComponentType, Dictionary<PoolScene, int>> ReadPoolSizes() =>
        new AuthoredJson().Read<Dictionary<PoolableComponentType, Dictionary<PoolScene, int>>>(
            content,
            "menus/pools.json"
        );
}
