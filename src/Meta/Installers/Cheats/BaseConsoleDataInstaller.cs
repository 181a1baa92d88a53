using Kestro.DevConsole;

namespace Pexa.Meta.Installers;

/// <summary>Base for installers that add commands to the console of a scene. The commands are created with the scene,
/// even if there is no console.</summary>
abstract class BaseConsoleDataInstaller : Installer
{
    protected void BindConsoleCommand<T>()
        where T : ConsoleCommand => Container.Single<T>().And<ConsoleCommand>();
}
