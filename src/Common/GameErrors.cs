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

/// <summary>A failure of the match that the player must hear of.</summary>
public struct GameError
{
    public FixedString128 Message;
    public int ErrorCode;
    public GameErrorSeverity Severity;
    public GameErrorScope Scope;
}

/// <summary>An error that waits to be told; one such list a world.</summary>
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
    /// <summary>The text of a code; null when it has none.</summary>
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
