namespace Pexa.Common.Gameplay.Collectables;

/// <summary>On a dispenser of a client: what the dispenser shows at present.</summary>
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

/// <summary>Singleton list of the collectables' views: element n - 1 belongs to the collectable type n.</summary>
public struct CollectablesTableVisual : IBufferElement
{
    public TemplateReference EntityTemplateReference;
}
