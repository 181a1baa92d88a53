using Engine.Scenes;

namespace Pexa.Meta.Platform.Assets;

/// <summary>Loads the template of a menu screen before it is used.</summary>
public interface IModulesPreloader
{
    void PreloadLoadModule(string path);

    /// <summary>Returns a template. A preloaded template is returned only once; otherwise it is loaded now.</summary>
    SceneObject? GetModuleTemplate(string path);
}
