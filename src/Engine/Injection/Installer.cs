using Engine.Scenes;

namespace Engine.Injection;

public interface IInstaller
{
    void Install(Container container);
}

/// <summary>Binds one part of the game. What it needs for that comes by constructor or SetDependency.</summary>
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

/// <summary>An installer with authored members: it stands on the object of a <see cref="SceneContext"/>.</summary>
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
