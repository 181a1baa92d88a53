namespace Pexa.Common.Character;

/// <summary>Whether the player has dropped out of the competition, and in which round.</summary>
[Sync]
public struct DroppedTag : IComponent
{
    [Sync]
    public bool IsDropped;

    [Sync]
    public int Round;
}

public static class DroppedTagExtensions
{
    public static void SetDropped(this ref DroppedTag tag, bool value, int round) =>
        tag = new DroppedTag { IsDropped = value, Round = round };
}
