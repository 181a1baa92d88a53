namespace Pexa.Common.LocoStateMachine.Presets;

public struct DisableCollisionsPreset
{
    /// <summary>The physics categories with which the character still collides.</summary>
    public PhysicsCategoryTags CollideOnlyWith;
}
