namespace Pexa.Common.Utils;

public static class QuaternionUtils
{
    /// <summary>Whether any component of the quaternion is NaN.</summary>
    public static bool InNaN(Quaternion rotation) =>
        float.IsNaN(rotation.X) || float.IsNaN(rotation.Y) || float.IsNaN(rotation.Z) || float.IsNaN(rotation.W);
}
