namespace Pexa.Common.Character.Processors.LocoProcessors;

[RollsBack]
public struct SlidingComponent : IComponent
{
    /// <summary>The stick as the animator sees it.</summary>
    public Vector2 SmoothInputDir;

    /// <summary>Degrees from the character's facing to its velocity.</summary>
    public float SlidingDirDifference;

    /// <summary>−1 to 1.</summary>
    public float RudderDeflection;
}
