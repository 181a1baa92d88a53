namespace Pexa.Common.Ranged
{
    /// <summary>Ranged weapons, each tick, against the bodies as they stand after the physics step.</summary>
    [InGroup<AfterPhysicsGroup>]
    public sealed class RangedWeaponSystemsGroup : SystemGroup;
}

namespace Pexa.Common.Gameplay.Ranged
{
    /// <summary>First: which shots are due, which projectiles are over.</summary>
    [InGroup<Common.Ranged.RangedWeaponSystemsGroup>(First = true)]
    public sealed class RangedWeaponCheckersSystemsGroup : SystemGroup;
}
