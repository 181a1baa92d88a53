/*
 * Copies the name and arguments of the last script call into two report keys whenever the engine
 * raises its event, from Initialize until Dispose. Null is passed as an empty text.
 */
using Engine.Injection;
using JsTools;

namespace Pexa.Platform;

/// <summary>Adds to crash reports which rule script function ran last.</summary>
public sealed class JsKeyLogger(ICrashlyticsKeySetter keys, IJsCallRecorder engine) : IInitializable, IDisposable
{
    public void Initialize() => engine.OnJsCallFunctionWithArgs += SetKeys;

    public void Dispose() => engine.OnJsCallFunctionWithArgs -= SetKeys;

    void SetKeys()
    {
        keys.SetCustomKey("LastJsFunction", engine.SavedLastFuncName ?? "");
        keys.SetCustomKey("LastJsFunctionArgs", engine.SavedLastFuncArgs ?? "");
    }
}
