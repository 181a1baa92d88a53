namespace Pexa.Common.ImpactEffects;

public static class ImpactEffectExtensions
{
    /// <summary>Logs the hash and the start of an effect, for debugging.</summary>
    public static void Log(this ref ImpactEffectCreateRequest r, string msg, ref WorldContext ctx) =>
        ctx.Log($"{msg}: #{r.Start} ({r.GetHashCode()})");
}
