namespace Pexa.Common.Ranged
{
    /// <summary>Systems for ranged weapons. They run in each tick after the physics step, and so see the new
    /// positions.</summary>
    [InGroup<AfterPhysicsGroup>]
    public sealed class RangedWeaponSystemsGroup : SystemGroup;
}

namespace Pexa.Common.Gameplay.Ranged
{
    /// <summary>Runs first, and finds the shots that are due and the projectiles that have expired.</summary>
    [InGroup<Common.Ranged.RangedWeaponSystemsGroup>(First = true)]
    public sealed class RangedWeaponCheckersSystemsGroup : SystemGroup;
}
