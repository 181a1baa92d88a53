namespace Pexa.Common.Character.Processors.LocoProcessors;

/// <summary>How hits, hazards and items push a character: what is added here during a tick is applied in its locomotion
/// update, once.</summary>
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
