namespace Pexa.Common.Character.TargetSelection.Components;

/// <summary>Makes an entity selectable as a target.</summary>
[Sync]
public struct CombatTarget : IComponent
{
    [Sync]
    public bool TargetDisabled;

    /// <summary>Offset from the entity's position to the point that attackers aim at.</summary>
    public Vector3 FocusOffset;
    public float PriorityCoefficient;
}
