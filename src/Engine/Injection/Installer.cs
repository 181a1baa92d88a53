using Engine.Scenes;

namespace Engine.Injection;

public interface IInstaller
{
    void Install(Container container);
}

/// <summary>Adds the bindings for a part of the game. It can get what it needs by its constructor or a SetDependency
/// method.</summary>
public abstract class Installer : IInstaller
{
    protected Container Container { get; private set; } = null!;

    public abstract void InstallBindings();

    void IInstaller.Install(Container container)
    {
        Container = container;
        InstallBindings();
    }
}

/// <summary>An installer with authored members. It is on the same object as a <see cref="SceneContext"/>.</summary>
public abstract class SceneInstaller : SceneBehaviour, IInstaller
{
    protected Container Container { get; private set; } = null!;

    public abstract void InstallBindings();

    void IInstaller.Install(Container container)
    {
        Container = container;
        InstallBindings();
    }
}
