namespace Pexa.Common.Utils;

public static class QuaternionUtils
{
    /// <summary>One of the four numbers is none.</summary>
    public static bool InNaN(Quaternion rotation) =>
        float.IsNaN(rotation.X) || float.IsNaN(rotation.Y) || float.IsNaN(rotation.Z) || float.IsNaN(rotation.W);
}
