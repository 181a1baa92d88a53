namespace Pexa.Common.Character;

/// <summary>When the character died. Only a world with authority confirms a death.</summary>
[Sync, RollsBack]
public struct IsDead : IComponent
{
    [Sync]
    public NetworkTick DeathTime;

    [Sync]
    public bool Confirmed;
    public short DeathCounter;
}

public static class DeadExtension
{
    public static bool IsConfirmedDead(this in IsDead dead) => dead.DeathTime.IsValid && dead.Confirmed;
}
