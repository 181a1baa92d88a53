using Engine.Scenes;

namespace Pexa.Platform;

/// <summary>Canvas that covers the screen until the menus are loaded.</summary>
public sealed class StartupCanvas : SceneBehaviour
{
    public void Hide() => Object.Active = false;
}
