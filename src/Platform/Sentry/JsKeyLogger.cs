using Engine.Injection;
using JsTools;

namespace Pexa.Platform;

/// <summary>Lets a crash report tell which rule ran last.</summary>
public sealed class JsKeyLogger(ICrashlyticsKeySetter keys, IJsCallRecorder engine) : IInitializable, IDisposable
{
    public void Initialize() => engine.OnJsCallFunctionWithArgs += Note;

    public void Dispose() => engine.OnJsCallFunctionWithArgs -= Note;

    void Note()
    {
        keys.SetCustomKey("LastJsFunction", engine.SavedLastFuncName ?? "");
        keys.SetCustomKey("LastJsFunctionArgs", engine.SavedLastFuncArgs ?? "");
    }
}
