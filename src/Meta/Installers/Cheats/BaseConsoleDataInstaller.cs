using Kestro.DevConsole;

namespace Pexa.Meta.Installers;

/// <summary>Adds commands to the console of a scene. They are made with the scene, whether or not there is a
/// console.</summary>
abstract class BaseConsoleDataInstaller : Installer
{
    protected void BindConsoleCommand<T>()
        where T : ConsoleCommand => Container.Single<T>().And<ConsoleCommand>();
}
