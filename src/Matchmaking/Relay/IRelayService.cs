namespace Pexa.Matchmaking;

public sealed record RelayRegion(string Id, string Description);

/// <summary>An entry at the relay. For a player who joins, its address is that of the host.</summary>
public sealed record RelayAllocation(Guid Id, string Region, string Address, ushort Port);

/// <summary>The relay has refused a request, or could not be reached. The message may be shown to testers.</summary>
public sealed class RelayServiceException(string message, Exception? cause = null) : Exception(message, cause);

/// <summary>Lets players find a host by a short code. Its tasks complete on the main thread.</summary>
public interface IRelayService
{
    Task<RelayRegion[]> ListRegions();

    /// <param name="region">The region to use; null lets the service choose.</param>
    Task<RelayAllocation> CreateAllocation(string? region);
    Task<string> GetJoinCode(Guid allocation);

    /// <summary>Makes the allocation's code lead to this port. It must be called within ten seconds after the
    /// allocation was created.</summary>
    Task Bind(Guid allocation, int port);
    Task Release(Guid allocation);
    Task<RelayAllocation> JoinAllocation(string joinCode);
}
