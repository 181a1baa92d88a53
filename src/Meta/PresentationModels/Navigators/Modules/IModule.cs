using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.PresentationModels;

/// <summary>One screen of the menus, such as the lobby or the shop.</summary>
public interface IModule
{
    bool IsFullScreen { get; }
    ModuleName ModuleName { get; }
    ModuleVisualData VisualData => ModuleVisualData.StateSwitcher(ModuleName.ToString());
    ILabelModel ModuleNameLabel { get; }

    /// <summary>Until it is opened.</summary>
    void Hide();
    void OnOpen();

    /// <summary>For good: its view and its container go.</summary>
    void Close();
}

/// <summary>The wish for a module. Nothing is made until the getter runs, and each run makes a new one.</summary>
public sealed class ModuleGetter(ModuleName moduleName, Func<IModule> getter)
{
    public ModuleName ModuleName => moduleName;
    public Func<IModule> Getter => getter;
}

/// <summary>Makes the modules of a scene, each from its template and with a container of its own.</summary>
public interface IModuleFactory
{
    /// <param name="args">Can be had in that container as its class.</param>
    IModule Create(ModuleName name, object? args = null);
}

/// <summary>The shop opens at this section.</summary>
public sealed record ShopArgs(pexaDTO.ShopType Section);

public sealed record GachaBannersArgs(int? BannerId);
