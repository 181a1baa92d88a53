/*
 * Answers each call before returning: loading yields an empty list and reporting yields false, so
 * GamingService logs both results and marks no achievement as completed.
 */
using Engine.Hosting;

namespace Kestro.GamingService;

/// <summary>Stand-in for platforms without achievements. It only logs the calls.</summary>
public sealed class SocialPlatformStub : ISocialPlatform
{
    public void LoadAchievements(Action<IReadOnlyList<(string Id, bool Completed)>> callback)
    {
        Log.Info("[SocialPlatformStub] LoadAchievements");
        callback([]);
    }

    public void ReportProgress(string id, double percent, Action<bool> callback)
    {
        Log.Info("[SocialPlatformStub] ReportProgress");
        callback(false);
    }
}
