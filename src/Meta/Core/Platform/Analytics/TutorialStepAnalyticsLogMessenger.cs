/*
 * Keeps the names of reported steps as a JSON set in the preferences, and logs a step only if its
 * name is new there.
 */
using Newtonsoft.Json;
using Quorl;

namespace Pexa.Meta.Platform.Analytics;

/// <summary>Reports each step once for an installation, no matter which accounts play on it.</summary>
public sealed class TutorialStepAnalyticsLogMessenger(IEventLogger logger, PlayerPrefsBase prefs)
    : ITutorialStepAnalyticsLogMessenger
{
    const string PREFS_KEY_NAME = "tutorialStepLogs";
    const string BATTLE_TUTOR_LOG_NAME = "FinishTutorialBattle";

    /// <summary>
    /// The enum's names are what is stored, so a renamed step would be reported again.
    /// </summary>
    public void SendLogs(TutorialStepLogName step) => Report(step.ToString());

    /// <summary>
    /// The id is part of the name, so battle 3 is remembered separately as "FinishTutorialBattle3".
    /// </summary>
    public void SendTutorialBattleStepLog(int id) => Report($"{BATTLE_TUTOR_LOG_NAME}{id}");

    void Report(string name)
    {
        var reported = JsonConvert.DeserializeObject<HashSet<string>>(prefs.GetString(PREFS_KEY_NAME) ?? "") ?? [];
        if (!reported.Add(name))
            return;
        prefs.SetString(PREFS_KEY_NAME, JsonConvert.SerializeObject(reported));
        logger.AddLoggerEvent("TUTORIAL_STEP", new { step_name = name });
        Log.Info($"[Analytics] Send tutorial step log {name}");
    }
}
