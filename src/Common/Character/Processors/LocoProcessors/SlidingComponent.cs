namespace Pexa.Common.Character.Processors.LocoProcessors;

[RollsBack]
public struct SlidingComponent : IComponent
{
    /// <summary>The smoothed direction of the stick that the animator gets.</summary>
    public Vector2 SmoothInputDir;

    /// <summary>Degrees from the character's facing to its velocity.</summary>
    public float SlidingDirDifference;

    /// <summary>How far the rudder is turned, from −1 to 1.</summary>
    public float RudderDeflection;
}
