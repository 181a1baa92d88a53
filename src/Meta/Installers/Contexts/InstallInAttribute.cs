namespace Pexa.Meta.Installers;

/// <summary>The game's containers. The session's container lasts until a restart; the containers of the scenes are
/// below it.</summary>
[Flags]
public enum Contexts
{
    Session = 1,
    EnterPoint = 2,
    Meta = 4,
    Core = 8,
    Matchmaking = 16,
    Scenes = EnterPoint | Meta | Core | Matchmaking,
}

/// <summary>The steps in which installers run. Their eager objects are created, initialized and updated in the same
/// order. The constructor of an installer can use what earlier steps have bound.</summary>
public enum InstallStep
{
    Storage,
    Configs,
    Services,
    Network,
    Rules,
    Mediator,
    PlayerState,
    Features,
    Last,
}

/// <summary>Marks an installer that runs automatically in these contexts. Installers are sorted by step, and within a
/// step by name.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class InstallInAttribute(Contexts contexts, InstallStep step = InstallStep.Features) : Attribute
{
    public Contexts Contexts => contexts;
    public InstallStep Step => step;
}
