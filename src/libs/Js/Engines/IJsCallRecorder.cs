namespace JsTools;

/// <summary>What an engine remembers of the last function that was called in the scripts.</summary>
public interface IJsCallRecorder
{
    /// <summary>Before each call, when both texts are already those of the call.</summary>
    event Action? OnJsCallFunctionWithArgs;

    string? SavedLastFuncName { get; }

    /// <summary>As a JSON array.</summary>
    string? SavedLastFuncArgs { get; }
}
