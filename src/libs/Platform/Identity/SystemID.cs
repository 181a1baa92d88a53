using Engine.Hosting;

namespace Kestro.UniqueID;

/// <summary>Knows the ids that the server has declared unusable; "*" stands for all.</summary>
public sealed class IgnoredIdChecker(string[]? ignoredIDs)
{
    public bool IsIgnored(string id) => ignoredIDs != null && (ignoredIDs.Contains("*") || ignoredIDs.Contains(id));
}

/// <summary>Names this device to the server.</summary>
public sealed class SystemID(Func<string> platformId, string[]? ignoredIDs = null)
{
    readonly IgnoredIdChecker _idChecker = new(ignoredIDs);

    public string GetPlatformID() => platformId();

    /// <summary>Empty when there is none to be had: devices must never share an id because all of them failed
    /// alike.</summary>
    public string GetID()
    {
        try
        {
            var id = GetPlatformID();
            return _idChecker.IsIgnored(id) ? "" : id;
        }
        catch (Exception error)
        {
            Log.Error($"Exception while getting SystemID. E: {error}");
            return "";
        }
    }
}
