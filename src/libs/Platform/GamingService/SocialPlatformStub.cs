using Engine.Hosting;

namespace Kestro.GamingService;

/// <summary>A platform that keeps no achievements. The log tells what it was asked.</summary>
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
