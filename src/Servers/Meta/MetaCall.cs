using pexaDTO;

namespace Pexa.Servers;

/// <summary>An error that the client is to be told.</summary>
sealed class MetaError(Enum code, string? message = null) : Exception(message ?? $"{code}")
{
    public int Code { get; } = Convert.ToInt32(code);
}

/// <summary>What a handler has to do with: the player who asks, and the server around it. The player is saved when the handler has ended
/// well, and only then.</summary>
sealed class MetaCall(PlayerStore players, MetaSession session)
{
    Player? player;

    public PlayerStore Players => players;
    public MetaSession Session => session;

    public Player Player
    {
        get =>
            player ??=
                (session.PlayerId is { } id ? players.Load(id) : null)
                ?? throw new MetaError(quibDTO.RequestErrorCode.PlayerNotFound);
        set => player = value;
    }

    /// <summary>Whether a handler had to do with the player at all.</summary>
    public bool IsTouched => player != null;
}
