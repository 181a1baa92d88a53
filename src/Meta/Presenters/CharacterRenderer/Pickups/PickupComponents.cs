namespace Pexa.Meta.CharacterRenderer;

public record struct SetPickupRequest(int PickupId, int SkinId, float Scale, Vector3 Position, Quaternion Rotation)
    : IComponent;

/// <param name="Angle">Degrees about the vertical.</param>
public record struct RotatePickupRequest(float Angle) : IComponent;

public struct DestroyPickupRequest : IComponent;

/// <summary>One a world: the pickup slot, which may not exist.</summary>
public record struct PickupData(Entity Value) : IComponent;

/// <summary>On the slot: what it should show.</summary>
public record struct PickupSkinData(int PickupId, int SkinId, float Scale, Vector3 Position, Quaternion Rotation)
    : IComponent;

/// <summary>On the slot: what it shows.</summary>
public struct PickupViewData : IComponent
{
    /// <summary>The entity that loads the visual and holds its place.</summary>
    public Entity Pickup;
    public int PickupId;
    public int? SkinId;

    /// <summary>A set request waits to be looked at.</summary>
    public bool Enabled;
}

/// <param name="Parent">The slot; gone once that has moved on.</param>
/// <param name="Visual">Null until the template is loaded.</param>
public record struct MetaPickupVisualLoadComponent(Entity Parent, Entity Visual) : IComponent;

[InGroup<SimulationGroup>]
[Before<TransformGroup>]
public sealed class PickupRendererUpdateGroup : SystemGroup;
