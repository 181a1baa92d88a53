using Kestro.Libs.IO;
using Quorl;

namespace Pexa.Meta.Network;

public interface IUserDataCleaner
{
    /// <summary>Deletes the player's files and closes the connection. The game must be restarted afterwards.</summary>
    void Clean();
}

/// <summary>The files that are kept when the player's data is deleted: by name, or by extension including its dot. Both
/// are case-sensitive.</summary>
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
        // The preferences are also held in memory, so deleting their file would not be enough: the next change would
        // write all of them again.
        Try(prefs.DeleteAll);

        // A copy that outlived its file would bring it back.
        DeleteFilesIn(EnginePathsUtil.GameDataCopiesPath);
        DeleteFilesIn(EnginePathsUtil.GameDataPath);
        networkChain.StopChain();
        connectionHolder.Unregister();
    }

    void DeleteFilesIn(string folder)
    {
        foreach (
            var file in Directory.Exists(folder) ? Directory.GetFiles(folder, "*", SearchOption.AllDirectories) : []
        )
            if (!filter.ShouldBeSkipped(Path.GetFileName(file)))
                Try(() => File.Delete(file));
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
