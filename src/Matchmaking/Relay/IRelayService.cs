namespace Pexa.Matchmaking;

public sealed record RelayRegion(string Id, string Description);

/// <summary>A place at the relay. A joiner's says where the host is reached.</summary>
public sealed record RelayAllocation(Guid Id, string Region, string Address, ushort Port);

/// <summary>The relay has refused, or was not reached. The message is fit for a tester.</summary>
public sealed class RelayServiceException(string message, Exception? cause = null) : Exception(message, cause);

/// <summary>Lets players find a host by a short code. Its tasks end on the main thread.</summary>
public interface IRelayService
{
    Task<RelayRegion[]> ListRegions();

    /// <param name="region">None lets the service choose.</param>
    Task<RelayAllocation> CreateAllocation(string? region);
    Task<string> GetJoinCode(Guid allocation);

    /// <summary>Within ten seconds of the allocation. From then on its code leads to that port.</summary>
    Task Bind(Guid allocation, int port);
    Task Release(Guid allocation);
    Task<RelayAllocation> JoinAllocation(string joinCode);
}
