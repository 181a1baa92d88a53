using Engine.Scenes;

namespace Pexa.Platform;

/// <summary>What is seen until the menus have something to show.</summary>
public sealed class StartupCanvas : SceneBehaviour
{
    public void Hide() => Object.Active = false;
}
