namespace Pexa.Matchmaking;

/// <summary>A player's entry in a queue.</summary>
public sealed class MatchmakerTicket
{
    public long PlayerId { get; set; }
    public string? TicketId { get; set; }

    /// <summary>Proves to the match server that the player owns the ticket.</summary>
    public string? TicketSecret { get; set; }
    public bool IsValid => !string.IsNullOrEmpty(TicketId) && !string.IsNullOrEmpty(TicketSecret);
}

public interface IGameServerConnector
{
    void RequestConnection(string ip, ushort port, MatchmakerTicket ticket);
}
