namespace Pexa.Common.Character.Systems;

/// <summary>Gives every character a collider of its own, so that a state that changes what one collides with changes
/// nothing for others made from the same template.</summary>
public sealed class CharacterPhysicsColliderMakeUniqueSystem : SystemBase
{
    Query _characters = null!;

    protected override void OnCreate()
    {
        _characters = World.Query<CharacterTag, PhysicsCollider>();
        Require(_characters, "a character with a collider");
    }

    protected override void OnUpdate()
    {
        foreach (var row in _characters)
            row.Get<PhysicsCollider>().MakeUnique(row.Entity);
    }
}
