namespace Pexa.Common.Character.Systems;

/// <summary>Gives each character its own copy of the collider. Otherwise a state that changes what one character
/// collides with would change it for all characters of the same template.</summary>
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
