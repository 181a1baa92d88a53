namespace JsTools;

/// <summary>The JavaScript engine that runs the rules.</summary>
public enum EngineTag
{
    PlatformDefault = -1,
    Jint,
    JavaScriptCore,
    Spidermonkey,
    V8,
    NULLJS,
}
