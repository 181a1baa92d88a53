/*
 * Looks up the icon, title alias and icon style of a menu module by its name.
 */
using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.PresentationModels;

public enum ModuleButtonIconState
{
    Common,
    Gold,
}

/// <param name="BackgroundModuleAlias">Alias of the title in the top bar.</param>
public sealed record MetaModuleVisualSettings(
    string IconPath,
    string BackgroundModuleAlias,
    ModuleButtonIconState IconState = ModuleButtonIconState.Common
);

public sealed record MetaModuleVisualConfig(Dictionary<ModuleName, MetaModuleVisualSettings> Modules)
{
    /// <summary>
    /// A module without a row is logged as an error and yields null, so callers must handle a
    /// missing result.
    /// </summary>
    public MetaModuleVisualSettings? GetVisualSettings(ModuleName module)
    {
        if (!Modules.TryGetValue(module, out var settings))
            Log.Error($"Cant find {module} MetaModuleVisualConfig");
        return settings;
    }
}
