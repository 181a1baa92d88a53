namespace Pexa.Meta.Platform;

public enum TutorialStepLogName
{
    Notifications = 1,
    TermsOfUse,
    StartBundles,
    FinishBundles,
    Login,
    Upgrade,
    RoadmapClaim,
}

/// <summary>Reports each of a new player's first steps, but only once.</summary>
public interface ITutorialStepAnalyticsLogMessenger
{
    void SendLogs(TutorialStepLogName step);
    void SendTutorialBattleStepLog(int id);
}
