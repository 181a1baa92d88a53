namespace Pexa.Common.Character;

/// <summary>Slope under the character in degrees: in all, and along its run direction (above 0 uphill).</summary>
[RollsBack]
public struct CharacterGroundData : IComponent
{
    public float GroundAngle;
    public float GroundSlopeInCharacterDirection;
}
