using Engine.Scenes;

namespace Pexa.Meta.Platform.Assets;

/// <summary>Reads the template of a module ahead of its use.</summary>
public interface IModulesPreloader
{
    void PreloadLoadModule(string path);

    /// <summary>A preloaded one is handed out once; any other is loaded on the spot.</summary>
    SceneObject? GetModuleTemplate(string path);
}
