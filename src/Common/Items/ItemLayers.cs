namespace Pexa.Common.Items;

/// <summary>Collision filters for items, shots and hazards. They touch characters by the characters' hit
/// boxes.</summary>
public static class ItemLayers
{
    /// <summary>Filter for items, coins, hazards and explosions, which only touch characters.</summary>
    public static readonly CollisionFilter Triggers = new(
        EngineConstants.Physics.AttackCollider,
        EngineConstants.Physics.HitBox
    );

    /// <summary>Filter for shots, which touch characters and the level.</summary>
    public static readonly CollisionFilter Shots = new(
        EngineConstants.Physics.AttackCollider,
        EngineConstants.Physics.HitBox | EngineConstants.Physics.Default | EngineConstants.Physics.Floor
    );

    /// <summary>Filter for walls and floors only.</summary>
    public static readonly CollisionFilter Scenery = new(
        EngineConstants.Physics.AttackCollider,
        EngineConstants.Physics.Default | EngineConstants.Physics.Floor
    );

    public static readonly PhysicsMaterial Trigger = new(CollisionResponse.RaiseTriggerEvents);
}
