/*
 * Chooses and creates the script engine for a tag. JsEngineFactory passes requests on to an
 * INativeJsEngineFactory and exposes the result as a plain IJsEngine, while NativeJsFactory maps
 * each tag to a constructor or an exception. JsEngineSelector resolves the default tag without
 * creating anything.
 */
using JSBridge;
using JSBridge.V8;
using Kestro.Utils;

namespace JsTools;

public interface IJsEngineFactory
{
    /// <summary>Creates a new engine, which the caller must dispose.</summary>
    IJsEngine CreateJsEngine(EngineTag engineTag, int jsValuePoolSize, int jsListPoolSize, int jsDictionaryPoolSize);
}

public interface INativeJsEngineFactory
{
    /// <summary>
    /// The result also offers argument converters and the record of the last call, which IJsEngine
    /// lacks.
    /// </summary>
    INativeJsEngine CreateNativeJsEngine(
        EngineTag engineTag,
        int jsValuePoolSize,
        int jsListPoolSize,
        int jsDictionaryPoolSize
    );
}

public sealed class JsEngineFactory(INativeJsEngineFactory native) : IJsEngineFactory
{
    public IJsEngine CreateJsEngine(
        EngineTag engineTag,
        int jsValuePoolSize,
        int jsListPoolSize,
        int jsDictionaryPoolSize
    ) => native.CreateNativeJsEngine(engineTag, jsValuePoolSize, jsListPoolSize, jsDictionaryPoolSize);
}

/// <summary>Creates exactly the requested engine, and throws an exception for engines that are not available.</summary>
public sealed class NativeJsFactory : INativeJsEngineFactory
{
    public INativeJsEngine CreateNativeJsEngine(
        EngineTag engineTag,
        int jsValuePoolSize,
        int jsListPoolSize,
        int jsDictionaryPoolSize
    )
    {
        LogExtensions.CLogBlue($"CreateNativeJsEngine: {engineTag}");
        // The engine constructors take the list, dictionary and value sizes in this order, unlike
        // the parameters above. All are int, so the compiler does not notice a swap.
        return engineTag switch
        {
            EngineTag.PlatformDefault or EngineTag.V8 => new V8Engine(
                jsListPoolSize,
                jsDictionaryPoolSize,
                jsValuePoolSize
            ),
            EngineTag.JavaScriptCore => new JSCEngine(jsListPoolSize, jsDictionaryPoolSize, jsValuePoolSize),
            EngineTag.NULLJS => new NullJsEngine(),
            EngineTag.Jint => throw new JintNotInstalledException(),
            EngineTag.Spidermonkey => throw new SpiderMonkeyNotInstalledException(),
            _ => throw new ArgumentException($"Unexpected engine tag {engineTag}"),
        };
    }
}

public static class JsEngineSelector
{
    /// <summary>
    /// Replaces PlatformDefault in place and leaves other tags alone, even unavailable ones. The
    /// choice must agree with the default case in NativeJsFactory, or the reported tag differs from
    /// the engine that is created.
    /// </summary>
    public static void GetJsEngineType(ref EngineTag tag)
    {
        if (tag == EngineTag.PlatformDefault)
            tag = EngineTag.V8;
    }
}

public sealed class JintNotInstalledException : Exception;

public sealed class SpiderMonkeyNotInstalledException : Exception;
