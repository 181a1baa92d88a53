namespace Engine.Physics;

public enum CollisionResponse : byte
{
    Collide,
    CollideRaiseCollisionEvents,

    /// <summary>The surface stops nothing. Each tick of contact raises a trigger event.</summary>
    RaiseTriggerEvents,
    None,
}

/// <summary>How a surface reacts to being touched, and eight bits that game rules can use.</summary>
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
