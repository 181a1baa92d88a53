namespace Pexa.Common.LocoStateMachine.Presets;

public struct DisableCollisionsPreset
{
    /// <summary>The only physics categories that the character still collides with.</summary>
    public PhysicsCategoryTags CollideOnlyWith;
}
