namespace Kestro.Networking;

/// <summary>Errors that the client itself gives a request. Those of the server are above 0.</summary>
public enum ClientRequestError
{
    ClientTimeout = -100,
    ClientRequestDenied = -101,
    ClientCanceled = -102,
}

/// <summary>How a request ended, or what the server told on its own. All who are told share one. Who deals with an
/// error claims it, so that those who come later see what is left.</summary>
public sealed class NetworkEvent
{
    readonly IErrorConverter? _errorConverter;
    bool _didHandleError;

    public NetworkEvent(
        IMessage? extensible,
        int errorCode,
        string? message,
        int requestID,
        object? data,
        NetworkProtocolDefinition? commandDefinition,
        IErrorConverter? errorConverter
    )
    {
        this.extensible = extensible;
        this.errorCode = errorCode;
        this.message = message ?? "";
        this.requestID = requestID;
        this.data = data;
        this.commandDefinition = commandDefinition;
        _errorConverter = errorConverter;
        UnhandledErrors = Request is { PossibleErrors: var errors } ? [.. errors] : [];
        if (!success && !isClientTimeout)
            Log.Error($"{ErrorTypeAsString()}: cmd={cmd} error=<b>{ErrorCodeAsString()}</b> message={message}");
    }

    public IMessage? extensible { get; }
    public int errorCode { get; }
    public string message { get; }

    /// <summary>0 for what the server told on its own, -1 for a request that never went out.</summary>
    public int requestID { get; }

    /// <summary>Whatever came with the request.</summary>
    public object? data { get; }

    public NetworkProtocolDefinition? commandDefinition { get; }

    /// <summary>Names of the errors that are possible and that nobody has claimed.</summary>
    public List<string> UnhandledErrors { get; }

    NetworkProtocolRequestDefinition? Request => commandDefinition as NetworkProtocolRequestDefinition;

    public string cmd => commandDefinition?.CommandString ?? "";
    public bool success => errorCode == 0;
    public bool isClientTimeout => errorCode == (int)ClientRequestError.ClientTimeout;
    public bool isClientRequestDenied => errorCode == (int)ClientRequestError.ClientRequestDenied;
    public bool isClientCancel => errorCode == (int)ClientRequestError.ClientCanceled;
    public bool isAnyClientIssue => isClientTimeout || isClientRequestDenied || isClientCancel;
    public bool isAnyServerIssue => errorCode > 0;
    public bool WasErrorHandled => success || _didHandleError;
    public bool isBlocking => Request is { isBlocking: true };
    public bool isOffline => Request is { isOffline: true };

    public bool ContainsTag(string tag) => Request?.ContainsTag(tag) == true;

    /// <summary>None when nothing came or it couldn't be read.</summary>
    public T? getExtensible<T>()
        where T : class, IMessage => (T?)extensible;

    /// <summary>Whether it was this error.</summary>
    public bool HandleError(int code)
    {
        UnhandledErrors.Remove(ErrorCodeToString(code));
        if (code != errorCode)
            return false;
        return _didHandleError = true;
    }

    /// <summary>Whether it was one of them.</summary>
    public bool HandleErrors(params ReadOnlySpan<Enum> codes)
    {
        var handled = false;
        foreach (var code in codes)
            handled |= HandleError(Convert.ToInt32(code));
        return handled;
    }

    public string ErrorCodeToString(int code) => _errorConverter?.ErrorCodeToString(code) ?? "";

    public string ErrorCodeAsString() => ErrorCodeToString(errorCode);

    public string ErrorTypeAsString() =>
        isAnyClientIssue ? "Client Request Error"
        : isAnyServerIssue ? "Server Request Error"
        : success ? "No Error"
        : "Unknown Error Type";

    public static string GetEnumKey<T>(int number)
        where T : struct, Enum => Enum.GetName(typeof(T), number) ?? "";
}
