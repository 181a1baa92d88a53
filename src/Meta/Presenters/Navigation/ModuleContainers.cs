using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.Presenters;

/// <summary>The objects of a scene to which modules are added.</summary>
public sealed class ModuleContainers : SceneBehaviour
{
    /// <summary>Parent of most modules; it lies below the top bar and the side menu.</summary>
    public SceneObject Modules { get; set; } = null!;

    /// <summary>Parent of the modules that cover the top bar and the side menu.</summary>
    public SceneObject FullScreenModules { get; set; } = null!;

    public static bool IsFullScreen(ModuleName module) => module is ModuleName.Settings or ModuleName.Profile;

    public SceneObject ParentOf(ModuleName module) => IsFullScreen(module) ? FullScreenModules : Modules;
}
