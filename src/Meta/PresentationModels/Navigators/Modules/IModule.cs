using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.PresentationModels;

/// <summary>One screen of the menus, such as the lobby or the shop.</summary>
public interface IModule
{
    bool IsFullScreen { get; }
    ModuleName ModuleName { get; }
    ModuleVisualData VisualData => ModuleVisualData.StateSwitcher(ModuleName.ToString());
    ILabelModel ModuleNameLabel { get; }

    /// <summary>Hides the module until <see cref="OnOpen"/> is called.</summary>
    void Hide();
    void OnOpen();

    /// <summary>Destroys the module with its view and its container.</summary>
    void Close();
}

/// <summary>
/// A request for a module. The module is created only when the getter is called, and each call creates a new one.
/// </summary>
public sealed class ModuleGetter(ModuleName moduleName, Func<IModule> getter)
{
    public ModuleName ModuleName => moduleName;
    public Func<IModule> Getter => getter;
}

/// <summary>Creates the modules of a scene, each from its template and with a container of its own.</summary>
public interface IModuleFactory
{
    /// <param name="args">An object to bind in the module's container, by its class.</param>
    IModule Create(ModuleName name, object? args = null);
}

/// <summary>Makes the shop open at the given section.</summary>
public sealed record ShopArgs(pexaDTO.ShopType Section);

public sealed record GachaBannersArgs(int? BannerId);
