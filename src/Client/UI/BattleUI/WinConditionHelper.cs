using Pexa.Common.WinConditions;

namespace Pexa.Client.UI.BattleUI;

public static class WinConditionHelper
{
    public static UIWinCondition GetWinCondition(in WinConditionsData winData)
    {
        var conditions = winData.WinConditions;
        var flags = UIWinCondition.None;
        if (
            conditions.HaveCondition(WinConditionType.Score_Value)
            || conditions.HaveCondition(WinConditionType.Score_PassAchieved)
        )
            flags |= UIWinCondition.Score;
        if (conditions.HaveCondition(WinConditionType.Race))
            flags |= UIWinCondition.Race;
        if (conditions.HaveCondition(WinConditionType.Race_Coop))
            flags |= UIWinCondition.CoopRace;
        if (IsBlitz(winData))
            flags |= UIWinCondition.Timer;
        return flags;
    }

    public static bool IsBlitz(in WinConditionsData winData) =>
        winData.WinConditions.HaveCondition(WinConditionType.Score_Top_N_After_Time);

    public static bool HasAny(this UIWinCondition flags, UIWinCondition asked) => (flags & asked) != 0;
}
