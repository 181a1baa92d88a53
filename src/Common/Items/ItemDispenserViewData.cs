using System.Collections.Frozen;
using Pexa.Utils.Animator;

namespace Pexa.Common.Items;

/// <summary>On a dispenser: what its view shows at present.</summary>
public struct ItemDispenserViewData : IComponent
{
    public ItemType ItemType;
    public int SkinId;
    public Entity Entity;
}

/// <summary>On a dispenser: how the offered item floats and turns.</summary>
public struct ItemDispencerAnimationViewData : IComponent
{
    /// <summary>True for a dropped item, false for a dispenser of the level.</summary>
    public bool IsDropDispenser;
    public bool NeedOverridePositionAndRotation;
    public bool IsPositionSaved;
    public float PositionY;
    public float Time;
    public float Scale;
    public Vector3 Position;
    public Quaternion Rotation;
    public bool HaveOverrideTween;
    public TweenData TweenData;
}

public struct TweenData
{
    public Vector3 PickUpsVisualIdleRotation;
    public BlobAnimationCurve PickUpsVerticalTweenCurve;
    public float PickUpsVerticalTweenPeriod;
}

/// <summary>On a dispenser: the manager that chooses its items.</summary>
public struct ItemDispenserManagerLink : IComponent
{
    public Entity Manager;
}

/// <summary>On a manager: the item types that its dispensers show with other visuals.</summary>
public struct ItemDispenserViewOverrideComponent : IComponent
{
    public ItemDispenserOverrideData? ItemDispenserOverrideData;
}

/// <summary>Maps an item type to its index in the manager's list of <see cref="ItemViewOverride"/>.</summary>
public sealed record ItemDispenserOverrideData(FrozenDictionary<int, int> ItemOverridesIndex);

public struct ItemViewOverride : IBufferElement
{
    public TemplateReference EntityTemplateReference;
}
