using Engine.Scenes;

namespace Engine.Injection;

/// <summary>The container of a scene. It is on the scene's top object, along with the installers, which run in their
/// order. All behaviours of the scene are injected from it. The container ends with the object.</summary>
public sealed class SceneContext : SceneBehaviour
{
    Container? container;
    (Container? parent, Action<Container>? bind) given;

    /// <summary>When true, the context is not run when the scene is loaded. Somebody calls <see cref="Run"/>
    /// later.</summary>
    public bool IsHeldBack { get; set; }

    public bool IsRun => container != null;
    public Container Container =>
        container ?? throw new InvalidOperationException($"The context of '{Object}' hasn't been run yet.");

    /// <param name="bind">Adds bindings from outside the scene, before the installers run.</param>
    public Container Run(Container? parent = null, Action<Container>? bind = null)
    {
        Prepare(parent ?? given.parent, bind ?? given.bind);
        return Container.Start();
    }

    /// <summary>Stores what the scene gets from outside until <see cref="Run"/> is called.</summary>
    internal void Keep(Container? parent, Action<Container>? bind) => given = (parent, bind);

    /// <summary>Does everything except starting the container. The scene's behaviours need that before they are
    /// enabled.</summary>
    internal void Prepare(Container? parent, Action<Container>? bind)
    {
        if (container != null)
            throw new InvalidOperationException($"The context of '{Object}' is run already.");
        container = new Container(Object.Name, parent);
        container.Given(Object);
        bind?.Invoke(container);
        foreach (var behaviour in Object.Behaviours.ToArray())
            if (behaviour is IInstaller installer)
                container.Install(installer);
        container.MakeEager();
        container.Inject(Object);
    }

    protected internal override void OnDestroyed() => container?.Dispose();

    protected internal override void OnCopied() => container = null;
}
