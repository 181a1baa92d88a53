namespace Pexa.Common;

public enum GameErrorSeverity
{
    Error,
    Critical,
}

public enum GameErrorScope
{
    LocalOnly,
    BroadcastToClients,
}

/// <summary>An error of the match that the player must be told about.</summary>
public struct GameError
{
    public FixedString128 Message;
    public int ErrorCode;
    public GameErrorSeverity Severity;
    public GameErrorScope Scope;
}

/// <summary>Element of the singleton list of errors that have not been reported yet.</summary>
public struct ErrorEvent : IBufferElement
{
    public GameError Error;
}

public static class ErrorCodes
{
    public const int FailedLoadingScene = 300;
    public const int MetaMediatorFault = 400;
    public const int InitBattleFault = 401;
    public const int HostingServicesFailure = 402;
    public const int ServerStartupUnknownError = 403;
}

public static class ErrorCodesDescription
{
    /// <summary>Returns the text for an error code, or null if it has none.</summary>
    public static string? Get(int code) =>
        code switch
        {
            ErrorCodes.FailedLoadingScene => "Failed Loading Scene",
            ErrorCodes.MetaMediatorFault => "Meta-server Communication Error",
            ErrorCodes.InitBattleFault => "Battle Init Failed",
            ErrorCodes.HostingServicesFailure => "Hosting Services Fatal Error",
            ErrorCodes.ServerStartupUnknownError => "Unknown Server Startup Error",
            _ => null,
        };
}
