namespace Kestro.Networking;

/// <summary>Errors that the client itself reports for a request. Those of the server are positive.</summary>
public enum ClientRequestError
{
    ClientTimeout = -100,
    ClientRequestDenied = -101,
    ClientCanceled = -102,
}

/// <summary>Result of a request, or an event that the server has sent on its own. All listeners receive the same
/// object. A listener that handles an error marks it as handled, so that later ones see which errors remain.</summary>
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

    /// <summary>Id of the request; 0 for events of the server, -1 for a request that was never sent.</summary>
    public int requestID { get; }

    /// <summary>Data that the sender attached to the request.</summary>
    public object? data { get; }

    public NetworkProtocolDefinition? commandDefinition { get; }

    /// <summary>Names of the possible errors that no listener has handled.</summary>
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

    /// <summary>Returns the message; null if there is none or it couldn't be parsed.</summary>
    public T? getExtensible<T>()
        where T : class, IMessage => (T?)extensible;

    /// <summary>Marks an error as handled. Returns whether the request ended with it.</summary>
    public bool HandleError(int code)
    {
        UnhandledErrors.Remove(ErrorCodeToString(code));
        if (code != errorCode)
            return false;
        return _didHandleError = true;
    }

    /// <summary>Marks several errors as handled. Returns whether the request ended with one of them.</summary>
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
