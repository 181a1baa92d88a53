using Pexa.Common.WinConditions;

namespace Pexa.Client.UI.BattleUI;

public enum CoreUiGameMode
{
    Default,
    Blitz,
}

public interface IBattleInfoEventReceiver
{
    /// <summary>Empty in a match without a server.</summary>
    FixedString512 BattleId { get; }

    /// <summary>Of the round that is played, or was played last.</summary>
    CoreUiGameMode GameMode { get; }
}

public sealed class BattleInfoEventReceiver : SceneBehaviour, IBattleInfoEventReceiver
{
    public FixedString512 BattleId { get; set; }
    public CoreUiGameMode GameMode { get; set; }

    public void UpdateBattleId(FixedString512 battleId, in WinConditionsData conditionsData)
    {
        BattleId = battleId;
        GameMode = WinConditionHelper.IsBlitz(conditionsData) ? CoreUiGameMode.Blitz : CoreUiGameMode.Default;
    }
}
