using Engine.Entities;

namespace Pexa.Common.Combat;

/// <summary>On a character that has died: which description of its death is shown.</summary>
public struct DeathInfo : IComponent
{
    public int Index;
}

/// <summary>How a death is described when nothing else is said.</summary>
public struct DefaultDeathInfo : IComponent
{
    public DeathInfo DeathInfo;
}
