using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Platform.Assets;

namespace Pexa.Meta.PresentationModels;

/// <summary>Loads the settings behind a match's loading screen, so that opening them never stalls the play.</summary>
public sealed class CoreSettingsPreloader(
    IModulesPreloader modules,
    MetaModulesConfig config,
    IPreloadedSpriteRepository sprites
) : IInitializable
{
    public void Initialize()
    {
        modules.PreloadLoadModule(config.GetPathByType(ModuleName.Settings));
        sprites.Preload(["settings/keyboard", "settings/gamepad_x", "settings/gamepad_ps", "settings/mobile"]);
    }
}
