using System.Reactive.Disposables;
using System.Reflection;

namespace Pexa.Meta.Installers;

/// <summary>Runs the installers of all features for a container.</summary>
public static class ContextInstallers
{
    static readonly (Type Installer, InstallInAttribute Attribute)[] All =
    [
        .. from type in typeof(ContextInstallers).Assembly.GetTypes()
        let attribute = type.GetCustomAttribute<InstallInAttribute>()
        where attribute != null
        orderby attribute.Step, type.Name
        select (type, attribute),
    ];

    /// <summary>Runs all installers that are marked for this context. An installer for several contexts can have the
    /// current <see cref="Contexts"/> value injected.</summary>
    /// <param name="progress">Is called between the installers with the completed share, from 0 to 1.</param>
    public static Container InstallAll(this Container container, Contexts context, Action<float>? progress = null)
    {
        container.Given(context);
        for (var i = 0; i < All.Length; i++)
        {
            var (installer, attribute) = All[i];
            if (!attribute.Contexts.HasFlag(context))
                continue;
            ((IInstaller)container.Make(installer)).Install(container);
            progress?.Invoke((i + 1f) / All.Length);
        }
        return container;
    }

    /// <summary>Binds the behaviour of this class that exists in the container's scene or view, whether it is enabled
    /// or not. It can also be injected by its interfaces.</summary>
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

/// <summary>Belongs to the root object of a scene, together with the <see cref="SceneContext"/>, and defines the
/// scene's context.</summary>
public sealed class ContextInstaller : SceneInstaller
{
    public Contexts Context { get; set; }

    public override void InstallBindings()
    {
        Container.InstallAll(Context);
        // Objects are disposed in the order of their bindings, so this is called after all others are disposed.
        Container.Single(scene => Disposable.Create(scene.Get<ContextDisposeBroadcaster>().ContextDisposed)).Eager();
    }
}
