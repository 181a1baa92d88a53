using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Platform.Assets;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Loads the settings screen while the match's loading screen is shown, so that opening it later doesn't interrupt the
/// game.
/// </summary>
public sealed class CoreSettingsPreloader(
    IModulesPreloader modules,
    MetaModulesConfig config,
    IPreloadedSpriteRepository sprites
) : IInitializable
{
    public void Initialize()
    {
        modules.PreloadLoadModule(config.GetPathByType(ModuleName.Settings));
        sprites.Preload(["settings/empty"]);
    }
}
