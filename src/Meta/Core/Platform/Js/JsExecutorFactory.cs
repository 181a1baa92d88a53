/*
 * Builds a script executor with or without a result cache, on engines that come from
 * NativeJsFactory.
 */
using JsTools;
using Newtonsoft.Json.Serialization;

namespace Pexa.Platform.Js.Utils;

public sealed class JsExecutorFactory(
    IContractResolver contractResolver,
    EngineTag jsEngine = EngineTag.PlatformDefault
)
{
    /// <param name="jsCache">Caches the results of calls; null to pass every call to the engine.</param>
    public BaseJsExecutor CreateNewJsExecutor(
        IJsCache? jsCache,
        int jsValuePoolSize,
        int jsListPoolSize,
        int jsDictionaryPoolSize
    )
    {
        // The selector may replace the tag, so this must run before the tag is passed on. The new
        // value stays in the captured parameter and is the input of the next call.
        JsEngineSelector.GetJsEngineType(ref jsEngine);
        var engines = new JsEngineFactory(new NativeJsFactory(contractResolver));
        return jsCache == null
            ? new SimpleJsExecutor(jsEngine, engines, jsValuePoolSize, jsListPoolSize, jsDictionaryPoolSize)
            : new CachedJsExecutor(jsEngine, jsCache, engines, jsValuePoolSize, jsListPoolSize, jsDictionaryPoolSize);
    }
}
