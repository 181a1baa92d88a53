using Engine.Scenes;
using Pexa.Meta.Platform.Assets;

namespace Pexa.Meta.PresentationModels;

/// <summary>Loads the template of the next module in advance. It keeps only the last one.</summary>
public sealed class ModulesPreloader(IAssetsProvider assetsProvider) : IModulesPreloader
{
    string? _path;
    SceneObject? _template;

    public void PreloadLoadModule(string path)
    {
        _template = assetsProvider.LoadAsset<SceneObject>(path);
        _path = path;
    }

    public SceneObject? GetModuleTemplate(string path)
    {
        if (_path != path)
        {
            Log.Warning($"There is no preloaded module by path {path}. Start load");
            return assetsProvider.LoadAsset<SceneObject>(path);
        }
        return _template;
    }
}
