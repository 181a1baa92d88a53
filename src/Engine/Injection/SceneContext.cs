using Engine.Scenes;

namespace Engine.Injection;

/// <summary>The container of a scene. It stands on top of the scene, with the installers that fill it, in their order; all behaviours of
/// the scene are injected from it. It ends with its object.</summary>
public sealed class SceneContext : SceneBehaviour
{
    Container? container;
    (Container? parent, Action<Container>? bind) given;

    /// <summary>It is not run when the scene is loaded; someone calls <see cref="Run"/> later.</summary>
    public bool IsHeldBack { get; set; }

    public bool IsRun => container != null;
    public Container Container =>
        container ?? throw new InvalidOperationException($"The context of '{Object}' hasn't been run yet.");

    /// <param name="bind">Binds what the scene is given from outside, before its installers.</param>
    public Container Run(Container? parent = null, Action<Container>? bind = null)
    {
        Prepare(parent ?? given.parent, bind ?? given.bind);
        return Container.Start();
    }

    /// <summary>Keeps what the scene is given from outside until someone runs the context.</summary>
    internal void Keep(Container? parent, Action<Container>? bind) => given = (parent, bind);

    /// <summary>All but the start: what the scene's behaviours need before they wake up.</summary>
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
