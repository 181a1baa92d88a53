namespace Engine.Physics;

public enum CollisionResponse : byte
{
    Collide,
    CollideRaiseCollisionEvents,

    /// <summary>Nothing is stopped; each tick of contact is told as a trigger event.</summary>
    RaiseTriggerEvents,
    None,
}

/// <summary>What a surface does when it is touched, and the eight marks that game rules read off it.</summary>
public struct PhysicsMaterial(CollisionResponse response = CollisionResponse.Collide, byte customTags = 0)
{
    public CollisionResponse CollisionResponse = response;
    public byte CustomTags = customTags;
    public float Friction = 0.5f;
    public float Restitution;

    public static PhysicsMaterial Default => new(CollisionResponse.Collide);

    public readonly bool IsSolid => CollisionResponse <= CollisionResponse.CollideRaiseCollisionEvents;
    public readonly bool IsTrigger => CollisionResponse == CollisionResponse.RaiseTriggerEvents;
}
