using Engine.Animation;

namespace Pexa.Common.Animation;

/// <summary>Copies the state of an animator into the replicated proxies, and back. On the way back, only what fits is
/// copied: an animator that has just replaced another keeps its own state.</summary>
public static class AnimatorSyncUtils
{
    public static void CopyLayers<T>(DynamicBuffer<T> from, DynamicBuffer<AnimatorLayer> to)
        where T : struct, ILayerProxy
    {
        if (from.Length != to.Length)
            return;
        for (var i = 0; i < from.Length; i++)
        {
            // A damaged packet may name a layer that the controller doesn't have.
            if ((uint)from[i].LayerIndex >= to[i].Controller.Layers.Length)
                continue;
            to[i].State = from[i].Rtd;
            to[i].LayerIndex = from[i].LayerIndex;
        }
    }

    public static void CopyLayers<T>(DynamicBuffer<AnimatorLayer> from, DynamicBuffer<T> to)
        where T : struct, ILayerProxy
    {
        if (to.Length != from.Length)
            to.Resize(from.Length);
        for (var i = 0; i < from.Length; i++)
        {
            to[i].Rtd = from[i].State;
            to[i].LayerIndex = from[i].LayerIndex;
        }
    }

    /// <summary>Copies the parameters back, except those that only the client's own view calculates.</summary>
    public static void CopyParameters<T>(DynamicBuffer<T> from, DynamicBuffer<AnimatorParameter> to)
        where T : struct, IParamProxy
    {
        var proxies = from.Span;
        var parameters = to.Span;
        for (var i = 0; i < Math.Min(proxies.Length, parameters.Length); i++)
            if (proxies[i].Hash == parameters[i].Hash && !ViewOnlyAnimParams.Has(proxies[i].Hash))
                parameters[i].Value = proxies[i].Value;
    }

    public static void CopyParameters<T>(DynamicBuffer<AnimatorParameter> from, DynamicBuffer<T> to)
        where T : struct, IParamProxy
    {
        if (to.Length != from.Length)
            to.Resize(from.Length);
        var parameters = from.Span;
        var proxies = to.Span;
        for (var i = 0; i < parameters.Length; i++)
        {
            proxies[i].Hash = parameters[i].Hash;
            proxies[i].Type = parameters[i].Type;
            proxies[i].Value = parameters[i].Value.Int;
        }
    }
}
