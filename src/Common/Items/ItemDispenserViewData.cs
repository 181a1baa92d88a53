using System.Collections.Frozen;
using Pexa.Utils.Animator;

namespace Pexa.Common.Items;

/// <summary>On a dispenser: what its view shows.</summary>
public struct ItemDispenserViewData : IComponent
{
    public ItemType ItemType;
    public int SkinId;
    public Entity Entity;
}

/// <summary>On a dispenser: how the offered item floats and turns.</summary>
public struct ItemDispencerAnimationViewData : IComponent
{
    /// <summary>An item lying about, not a dispenser of the level.</summary>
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

/// <summary>On a dispenser: who chooses its items.</summary>
public struct ItemDispenserManagerLink : IComponent
{
    public Entity Manager;
}

/// <summary>On a manager: which item types its dispensers show in another way.</summary>
public struct ItemDispenserViewOverrideComponent : IComponent
{
    public ItemDispenserOverrideData? ItemDispenserOverrideData;
}

/// <summary>From item type to place in the manager's list of <see cref="ItemViewOverride"/>.</summary>
public sealed record ItemDispenserOverrideData(FrozenDictionary<int, int> ItemOverridesIndex);

public struct ItemViewOverride : IBufferElement
{
    public TemplateReference EntityTemplateReference;
}
