namespace Pexa.Common.Character.DeathInfo;

/// <summary>On a character that the level killed: which description its death gets.</summary>
public struct DeathInfo : IComponent
{
    public int Index;
}

/// <summary>The description of deaths that have none of their own. One a world.</summary>
public struct DefaultDeathInfo : IComponent
{
    public DeathInfo DeathInfo;
}

/// <summary>A description that the state machine chose, good until a tick.</summary>
[Sync]
public struct DeathInfoOverride : IComponent
{
    public int Index;
    public NetworkTick Tick;
}
