namespace Pexa.Common.CollisionHitData;

/// <summary>On an object that characters run into, and on those characters: the hardest impact so far.</summary>
[Sync]
public struct CollisionHitData : IComponent
{
    /// <summary>Speed in metres a second.</summary>
    public float LastMaxVelocity;
    public bool InKnockout;
}
