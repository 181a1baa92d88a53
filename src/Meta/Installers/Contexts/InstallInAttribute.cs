namespace Pexa.Meta.Installers;

/// <summary>The containers of the game. That of the session lives until a restart; that of a scene stands below
/// it.</summary>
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

/// <summary>When an installer has its turn, and so when its eager objects are made, initialised and ticked. Its
/// constructor may ask for what an earlier step has bound.</summary>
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

/// <summary>Marks an installer that the contexts run by themselves: by step, and within a step by name.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class InstallInAttribute(Contexts contexts, InstallStep step = InstallStep.Features) : Attribute
{
    public Contexts Contexts => contexts;
    public InstallStep Step => step;
}
