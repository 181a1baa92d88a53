/*
 * Reads the commit identifier from VersionManager on each call, storing nothing.
 */
namespace Pexa.Utils;

public static class GitUtility
{
    public static string GetLastCommitSha() => VersionManager.LastCommitSha;
}
