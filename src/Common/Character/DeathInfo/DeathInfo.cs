namespace Pexa.Common.Character.DeathInfo;

/// <summary>On a character that the level killed: index of the text that describes the death.</summary>
public struct DeathInfo : IComponent
{
    public int Index;
}

/// <summary>Singleton with the description for deaths that have none of their own.</summary>
public struct DefaultDeathInfo : IComponent
{
    public DeathInfo DeathInfo;
}

/// <summary>A death description chosen by the state machine; it is valid until a tick.</summary>
[Sync]
public struct DeathInfoOverride : IComponent
{
    public int Index;
    public NetworkTick Tick;
}
