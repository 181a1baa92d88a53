namespace Pexa.Common.Network;

public enum ErrorCode
{
    NoError,
    UnknownError,
    ConnectionLost,
    ConnectionRefused,
    ServerError,
    InvalidVersion,
}

public struct NetworkError
{
    public ErrorCode Code;
    public FixedString128 Message;
}

/// <summary>Credentials with which a player joins a match.</summary>
public struct PlayerCredentials
{
    public long PlayerId;
    public FixedString64 TicketSecret;
}
