namespace Pexa.Common.Character;

/// <summary>Slope of the ground under the character in degrees: the steepest, and the one along the run direction
/// (above 0 uphill).</summary>
[RollsBack]
public struct CharacterGroundData : IComponent
{
    public float GroundAngle;
    public float GroundSlopeInCharacterDirection;
}
