/*
 * Opens menu screens by name. InstallModule marks an installer with a screen and a context, and
 * ModuleFactory collects the marked classes by reflection. Create opens the screen's view, runs
 * the matching installer in the view's container and returns the module bound there. BindModules
 * registers the factory and what it depends on.
 */
using System.Reflection;
using Pexa.Meta.Platform.Assets;
using Pexa.Meta.Presenters;

namespace Pexa.Meta.Installers;

/// <summary>Marks the installer for the container of a menu screen. It runs each time that the screen is
/// opened.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class InstallModuleAttribute(ModuleName module, Contexts context = Contexts.Meta) : Attribute
{
    public ModuleName Module => module;
    public Contexts Context => context;
}

/// <summary>Binds the presenter on the root object of the screen's view. Derived installers call this first, and then
/// bind the screen's own models.</summary>
public class ModuleInstaller<TPresenter> : Installer
    where TPresenter : class, IModule
{
    public override void InstallBindings() => Container.InScene<TPresenter>().Eager();
}

sealed class ModuleFactory(
    Container scene,
    Contexts context,
    MetaModulesConfig config,
    IModulesPreloader preloader,
    ModuleContainers containers
) : IModuleFactory
{
    /// <summary>
    /// Built once, on first use, from this assembly only. Two installers with the same module and
    /// context make ToDictionary throw, and then no screen can be created.
    /// </summary>
    static readonly Dictionary<(ModuleName, Contexts), Type> Installers = (
        from type in typeof(ModuleFactory).Assembly.GetTypes()
        let attribute = type.GetCustomAttribute<InstallModuleAttribute>()
        where attribute != null
        select KeyValuePair.Create((attribute.Module, attribute.Context), type)
    ).ToDictionary();

    public IModule Create(ModuleName name, object? args = null)
    {
        if (!Installers.TryGetValue((name, context), out var installer))
            throw new InvalidOperationException($"No installer is marked [InstallModule] for {name} in {context}.");
        var module = scene.OpenView(
            config.GetPathByType(name),
            containers.ParentOf(name),
            (_, path) => preloader.GetModuleTemplate(path),
            container =>
            {
                // Name and arguments are bound before the installer is made, so its constructor
                // can already take them.
                container.Given(name);
                // Bound under the runtime type, since the static type is only object. A model must
                // therefore ask for that exact class, not for a base class of it.
                if (args != null)
                    container.Given(args).As(args.GetType());
                ((IInstaller)container.Make(installer)).Install(container);
            }
        );
        // Relies on the installer having bound a presenter, which ModuleInstaller does in its base
        // method.
        return module.Get<IModule>();
    }
}

static class ModuleBindings
{
    public static void BindModules(this Container container, IReadOnlyDictionary<ModuleName, string> templates)
    {
        container.Given(new MetaModulesConfig(templates));
        container.InScene<ModuleContainers>().AsSelf();
        container.Single<ModulesPreloader>();
        container.Single<ModuleFactory>();
    }
}
