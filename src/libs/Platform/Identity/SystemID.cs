using Engine.Hosting;

namespace Kestro.UniqueID;

/// <summary>Checks ids against those that the server has declared unusable; "*" stands for all ids.</summary>
public sealed class IgnoredIdChecker(string[]? ignoredIDs)
{
    public bool IsIgnored(string id) => ignoredIDs != null && (ignoredIDs.Contains("*") || ignoredIDs.Contains(id));
}

/// <summary>Provides the id by which the server knows this device.</summary>
public sealed class SystemID(Func<string> platformId, string[]? ignoredIDs = null)
{
    readonly IgnoredIdChecker _idChecker = new(ignoredIDs);

    public string GetPlatformID() => platformId();

    /// <summary>Returns the id, or an empty text if there is none. It must not return a common replacement, or several
    /// devices would share an id.</summary>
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
