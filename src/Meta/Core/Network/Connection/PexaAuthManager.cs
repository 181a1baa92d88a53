using Kestro.UniqueID;

namespace Pexa.Meta.Network;

/// <summary>Logs a desktop in by the GUID that is stored in its key chain.</summary>
public sealed class PexaAuthManager(SystemID systemId, IGuidContainer guid) : IAuthManager
{
    public string Login =>
        systemId.GetID() is { Length: > 0 } id
            ? id
            : throw new InvalidOperationException("System ID is available but returned null or empty");

    public void Clear() => guid.Clear();
}
