using Quorl;

namespace Pexa.Meta.Network;

public interface IUserDataCleaner
{
    /// <summary>Deletes the player's files and ends the connection. A restart must follow.</summary>
    void Clean();
}

/// <summary>The files that a wipe leaves: by name, or by extension with its dot. Case matters.</summary>
public sealed record GameDataFilesFilter(string[] fileNames, string[] skippableExtensions)
{
    public bool ShouldBeSkipped(string fileName) =>
        fileNames.Contains(fileName) || skippableExtensions.Contains(Path.GetExtension(fileName));
}

public sealed class UserDataCleaner(
    PexaNetworkChain networkChain,
    IConnectionHolder<IAProtocolDefinition> connectionHolder,
    GameDataFilesFilter filter,
    PlayerPrefsBase prefs
) : IUserDataCleaner
{
    public void Clean()
    {
        var folder = PexaPathsUtil.GameDataPath;

        // They are held in memory, and the next value that is saved would bring all of them back.
        Try(prefs.DeleteAll);
        foreach (
            var file in Directory.Exists(folder) ? Directory.GetFiles(folder, "*", SearchOption.AllDirectories) : []
        )
            if (!filter.ShouldBeSkipped(Path.GetFileName(file)))
                Try(() => File.Delete(file));
        networkChain.StopChain();
        connectionHolder.Unregister();
    }

    static void Try(Action delete)
    {
        try
        {
            delete();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"A file of the player stays: {error.Message}");
        }
    }
}
