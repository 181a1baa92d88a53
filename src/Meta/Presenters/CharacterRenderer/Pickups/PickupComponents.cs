namespace Pexa.Meta.CharacterRenderer;

public record struct SetPickupRequest(int PickupId, int SkinId, float Scale, Vector3 Position, Quaternion Rotation)
    : IComponent;

/// <param name="Angle">Angle in degrees about the vertical axis.</param>
public record struct RotatePickupRequest(float Angle) : IComponent;

public struct DestroyPickupRequest : IComponent;

/// <summary>Singleton that refers to the pickup slot, an entity which may not exist.</summary>
public record struct PickupData(Entity Value) : IComponent;

/// <summary>What the pickup slot should show. This component is on the slot.</summary>
public record struct PickupSkinData(int PickupId, int SkinId, float Scale, Vector3 Position, Quaternion Rotation)
    : IComponent;

/// <summary>What the pickup slot shows at present. This component is on the slot.</summary>
public struct PickupViewData : IComponent
{
    /// <summary>Entity that loads the visual, and becomes its parent.</summary>
    public Entity Pickup;
    public int PickupId;
    public int? SkinId;

    /// <summary>Set by a <see cref="SetPickupRequest"/>, and cleared when the new pickup starts to load.</summary>
    public bool Enabled;
}

/// <param name="Parent">The pickup slot; null once the slot shows something else.</param>
/// <param name="Visual">Instance of the loaded template; null until then.</param>
public record struct MetaPickupVisualLoadComponent(Entity Parent, Entity Visual) : IComponent;

[InGroup<SimulationGroup>]
[Before<TransformGroup>]
public sealed class PickupRendererUpdateGroup : SystemGroup;
