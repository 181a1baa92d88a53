namespace Pexa.Common.Gameplay.Collectables;

/// <summary>On a dispenser, on clients: what it shows.</summary>
public struct CollectablesDispenserViewData : IComponent
{
    public Vector3 Position;
    public Quaternion Rotation;
    public float Scale;
    public CollectablesType ItemType;
    public Entity Entity;
}

public struct CollectablesDispenserAnimationViewData : IComponent
{
    public bool IsPositionSaved;
    public float PositionY;
    public float Time;
    public bool HaveOverrideTween;
    public TweenData TweenData;
}

/// <summary>One list a world: element n - 1 is the view of the collectable type n.</summary>
public struct CollectablesTableVisual : IBufferElement
{
    public TemplateReference EntityTemplateReference;
}
