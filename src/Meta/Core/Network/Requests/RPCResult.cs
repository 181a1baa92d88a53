namespace Pexa.Meta.Network;

/// <summary>The result of a request. Code that deals with an error marks it as handled.</summary>
public interface IRPCResult
{
    bool Success { get; }
    int ErrorCode { get; }
    string ErrorCodeAsString { get; }

    /// <summary>Names of the request's possible errors that haven't been handled.</summary>
    IReadOnlyList<string> UnhandledErrors { get; }
    bool IsStateChanger { get; }
    bool IsIgnoreDarkPocket { get; }

    /// <summary>Marks this error as handled. Returns whether the request has failed with it.</summary>
    bool HandleError(Enum code);
    bool HandleError(int code);

    /// <summary>Marks these errors as handled. Returns whether the request has failed with one of them.</summary>
    bool HandleErrors(params ReadOnlySpan<Enum> codes);
}

public sealed class RPCResult(NetworkEvent e) : IRPCResult
{
    public bool Success => e.success;
    public int ErrorCode => e.errorCode;
    public string ErrorCodeAsString => e.ErrorCodeAsString();
    public IReadOnlyList<string> UnhandledErrors => e.UnhandledErrors;
    public bool IsStateChanger => e.IsStateChange();
    public bool IsIgnoreDarkPocket => e.IsIgnoreDarkPocket();

    public bool HandleError(Enum code) => HandleError(Convert.ToInt32(code));

    public bool HandleError(int code) => e.HandleError(code);

    public bool HandleErrors(params ReadOnlySpan<Enum> codes) => e.HandleErrors(codes);
}
