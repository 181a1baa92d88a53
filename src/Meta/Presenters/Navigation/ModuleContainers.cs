using Pexa.Meta.Models.Navigators;

namespace Pexa.Meta.Presenters;

/// <summary>Where in a scene its modules are put.</summary>
public sealed class ModuleContainers : SceneBehaviour
{
    /// <summary>Below the top bar and the side menu.</summary>
    public SceneObject Modules { get; set; } = null!;

    /// <summary>Above them.</summary>
    public SceneObject FullScreenModules { get; set; } = null!;

    public static bool IsFullScreen(ModuleName module) => module is ModuleName.Settings or ModuleName.Profile;

    public SceneObject ParentOf(ModuleName module) => IsFullScreen(module) ? FullScreenModules : Modules;
}
