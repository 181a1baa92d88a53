namespace Pexa.Common.ImpactEffects;

public static class ImpactEffectExtensions
{
    /// <summary>For developers: which effect, told apart by its hash, and when.</summary>
    public static void Log(this ref ImpactEffectCreateRequest r, string msg, ref WorldContext ctx) =>
        ctx.Log($"{msg}: #{r.Start} ({r.GetHashCode()})");
}
