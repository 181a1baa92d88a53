namespace Pexa.Common.Items;

/// <summary>Who meets whom: all of these touch a character by its hit boxes.</summary>
public static class ItemLayers
{
    /// <summary>Items, coins, hazards and explosions: nothing but characters.</summary>
    public static readonly CollisionFilter Triggers = new(
        EngineConstants.Physics.AttackCollider,
        EngineConstants.Physics.HitBox
    );

    /// <summary>Shots: characters, and whatever stands in the way.</summary>
    public static readonly CollisionFilter Shots = new(
        EngineConstants.Physics.AttackCollider,
        EngineConstants.Physics.HitBox | EngineConstants.Physics.Default | EngineConstants.Physics.Floor
    );

    /// <summary>Walls and floors.</summary>
    public static readonly CollisionFilter Scenery = new(
        EngineConstants.Physics.AttackCollider,
        EngineConstants.Physics.Default | EngineConstants.Physics.Floor
    );

    public static readonly PhysicsMaterial Trigger = new(CollisionResponse.RaiseTriggerEvents);
}
