namespace Pexa.Common.Items;

/// <summary>How whatever waits to be taken floats and turns. Beside the <see cref="ConstantSingleton"/>.</summary>
public struct ItemAnimationSingleton : IComponent
{
    public TweenData PickUpsTweenData;
}
