using System.Reflection;
using Kestro.Mediator;

namespace Pexa.Meta.Installers;

/// <summary>Binds the mediator and all public handlers of the project <c>Operations</c>. Each handler is found by the
/// requests that it handles.</summary>
[InstallIn(Contexts.Session, InstallStep.Mediator)]
public sealed class MediatorInstaller : Installer
{
    static readonly Type[] Operations = Assembly.Load("Pexa.Meta.Operations").GetExportedTypes();

    public override void InstallBindings()
    {
        Container.Single<InjectionMediatorResolver>();
        Container.Fresh<Mediator>().OnlyFor<MediatorWithQueue>();
        Container.Single<MediatorWithQueue>();

        foreach (var type in Operations.Where(type => type is { IsClass: true, IsAbstract: false }))
        {
            var contracts = Array.FindAll(type.GetInterfaces(), IsHandlerContract);
            if (contracts.Length == 0)
                continue;
            var isShared = type.IsDefined(typeof(CachedQueryAttribute), inherit: true);
            (isShared ? Container.Single(type) : Container.Fresh(type)).As(contracts);
        }
    }

    static bool IsHandlerContract(Type type) =>
        type.IsConstructedGenericType && type.GetGenericTypeDefinition() == typeof(IRequestHandler<,>);
}

/// <summary>Finds the handlers for the mediator. The container is only referenced weakly, so that it can be
/// freed.</summary>
public sealed class InjectionMediatorResolver(Container container) : IMediatorResolver
{
    readonly WeakReference<Container> _container = new(container);

    public object? Resolve(Type contractType) =>
        _container.TryGetTarget(out var alive) ? alive.Get(contractType) : null;
}
