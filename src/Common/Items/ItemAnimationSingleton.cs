namespace Pexa.Common.Items;

/// <summary>Says how waiting items float and turn. On the same entity as <see cref="ConstantSingleton"/>.</summary>
public struct ItemAnimationSingleton : IComponent
{
    public TweenData PickUpsTweenData;
}
