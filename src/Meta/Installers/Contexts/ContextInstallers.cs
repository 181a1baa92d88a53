using System.Reactive.Disposables;
using System.Reflection;

namespace Pexa.Meta.Installers;

/// <summary>Fills a context from the installers of all features.</summary>
public static class ContextInstallers
{
    static readonly (Type Installer, InstallInAttribute Place)[] All =
    [
        .. from type in typeof(ContextInstallers).Assembly.GetTypes()
        let place = type.GetCustomAttribute<InstallInAttribute>()
        where place != null
        orderby place.Step, type.Name
        select (type, place),
    ];

    /// <summary>An installer that serves several contexts may ask for the <see cref="Contexts"/> that it is
    /// in.</summary>
    public static Container InstallAll(this Container container, Contexts context)
    {
        container.Given(context);
        foreach (var (installer, place) in All)
            if (place.Contexts.HasFlag(context))
                ((IInstaller)container.Make(installer)).Install(container);
        return container;
    }

    /// <summary>The behaviour of this class that stands somewhere in the scene or view of the container, switched on or
    /// not. Can be had as its interfaces.</summary>
    public static Binding InScene<T>(this Container container)
        where T : class =>
        container
            .Single(scene =>
            {
                var found = new List<T>();
                scene.Get<SceneObject>().FindAll(found);
                return found.FirstOrDefault()
                    ?? throw new InjectionException($"There is no {typeof(T).Name} in {scene}.");
            })
            .AsInterfaces()
            .AndSelf();
}

/// <summary>Stands beside the <see cref="SceneContext"/> on top of a scene, and says which context that is.</summary>
public sealed class ContextInstaller : SceneInstaller
{
    public Contexts Context { get; set; }

    public override void InstallBindings()
    {
        Container.InstallAll(Context);
        // The last to be bound is the last to go.
        Container.Single(scene => Disposable.Create(scene.Get<ContextDisposeBroadcaster>().ContextDisposed)).Eager();
    }
}
