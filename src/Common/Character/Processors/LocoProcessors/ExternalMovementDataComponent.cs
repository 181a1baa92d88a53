namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>Collects how hits, hazards and items push a character in a tick. The next locomotion update applies the sum
/// once and clears it.</summary>
[Sync]
public struct ExternalMovementDataComponent : IComponent
{
    [Sync]
    public bool DisableMovement;

    [Sync(Quantization = 100)]
    public Vector3 ExternalVelocity;

    [Sync(Quantization = 100)]
    public Vector3 ExternalAcceleration;
}
