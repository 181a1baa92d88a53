/*
 * Compares an integer with the numeric value of an enum; a null enum or a value outside the int
 * range is logged and counts as unequal.
 */
using Engine.Hosting;

namespace Kestro.Utils;

public static class EnumExtensions
{
    public static bool IsEqual(this int number, Enum? e)
    {
        try
        {
            return Convert.ToInt32(e ?? throw new ArgumentNullException(nameof(e))) == number;
        }
        catch (Exception error)
        {
            Log.Error(error.ToString());
            return false;
        }
    }
}
