/*
 * Keeps in memory which achievements are completed, so that these aren't reported again.
 * FinishLogin fills the table through LoadAchivements after a successful login, and
 * ReportAchivementComplete adds to it later. Both do nothing while isAuthorized is false, as it is
 * in the base class, or without a social platform.
 */
using Engine.Hosting;

namespace Kestro.GamingService;

/// <summary>Stores achievements on the player's platform.</summary>
public interface ISocialPlatform
{
    void LoadAchievements(Action<IReadOnlyList<(string Id, bool Completed)>> callback);
    void ReportProgress(string id, double percent, Action<bool> callback);
}

public partial class GamingService
{
    readonly Dictionary<string, bool> _achivementsState = [];

    public virtual void ShowAchievementsUi() { }

    public bool IsAchivementCompleted(string id) => _achivementsState.GetValueOrDefault(id);

    public virtual void LoadAchivements()
    {
        if (!isAuthorized())
            return;
        socialPlatform?.LoadAchievements(achievements =>
        {
            if (achievements.Count == 0)
                Log.Info("No achievements returned");
            // Merges by id: achievements that the answer lacks keep their state, and those with an
            // empty id are skipped.
            foreach (var (id, completed) in achievements.Where(achievement => achievement.Id != ""))
                _achivementsState[id] = completed;
        });
    }

    public virtual void ReportAchivementComplete(string id)
    {
        if (!isAuthorized() || IsAchivementCompleted(id))
            return;
        socialPlatform?.ReportProgress(
            id,
            100,
            success =>
            {
                // Marked only once the platform confirms, so a failed report can be sent again by
                // a later call.
                if (success)
                    _achivementsState[id] = true;
                else
                    Log.Info($"Achivement {id} failed to report");
            }
        );
    }
}
