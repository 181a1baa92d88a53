namespace JsTools;

/// <summary>Name and arguments of the last script function that an engine called.</summary>
public interface IJsCallRecorder
{
    /// <summary>Raised before each call, after both properties were set.</summary>
    event Action? OnJsCallFunctionWithArgs;

    string? SavedLastFuncName { get; }

    /// <summary>Arguments of the last call as a JSON array.</summary>
    string? SavedLastFuncArgs { get; }
}
