/*
 * Pairs each Param value with its animator key through one array: Get looks a key up by position,
 * Has searches the array for a hash.
 */
using Engine.Animation;
using Pexa.Utils.Animator;

namespace Pexa.Common.Animation;

/// <summary>Animator parameters that each client calculates for itself. They are never restored from the replicated
/// proxies.</summary>
public static class ViewOnlyAnimParams
{
    public enum Param
    {
        FlightInputOx,
        FlightInputOy,
        RunDirectionSlopeAngle,
        TurnAngle,
    }

    /// <summary>
    /// Must keep the order of Param, since Get uses the enum value as the index: TurnAngle is 3, so
    /// its key comes fourth.
    /// </summary>
    static readonly ParameterKey[] Keys =
    [
        new(CharacterAnimatorConstants.FlightInputOx),
        new(CharacterAnimatorConstants.FlightInputOy),
        new(CharacterAnimatorConstants.RunDirectionSlopeAngle),
        new(CharacterAnimatorConstants.TurnAngle),
    ];

    public static ParameterKey Get(Param param) => Keys[(int)param];

    public static bool Has(uint hash)
    {
        foreach (var key in Keys)
            if (key.Hash == hash)
                return true;
        return false;
    }
}
