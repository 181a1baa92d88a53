namespace Pexa.Common.CollisionHitData;

/// <summary>On an object that characters run into, and on those characters: the hardest crash so far.</summary>
[Sync]
public struct CollisionHitData : IComponent
{
    /// <summary>Metres a second.</summary>
    public float LastMaxVelocity;
    public bool InKnockout;
}
