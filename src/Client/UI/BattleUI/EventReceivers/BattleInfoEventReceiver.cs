using Pexa.Common.WinConditions;

namespace Pexa.Client.UI.BattleUI;

public enum CoreUiGameMode
{
    Default,
    Blitz,
}

public interface IBattleInfoEventReceiver
{
    /// <summary>Raised with the name of a team mate who has left for good.</summary>
    event Action<string>? TeamMateLeft;

    /// <summary>Id of the battle; empty in a match without a server.</summary>
    FixedString512 BattleId { get; }

    /// <summary>Mode of the current or last round.</summary>
    CoreUiGameMode GameMode { get; }
}

public sealed class BattleInfoEventReceiver : SceneBehaviour, IBattleInfoEventReceiver
{
    public event Action<string>? TeamMateLeft;

    public FixedString512 BattleId { get; set; }
    public CoreUiGameMode GameMode { get; set; }

    public void UpdateBattleId(FixedString512 battleId, in WinConditionsData conditionsData)
    {
        BattleId = battleId;
        GameMode = WinConditionHelper.IsBlitz(conditionsData) ? CoreUiGameMode.Blitz : CoreUiGameMode.Default;
    }

    public void TellTeamMateLeft(string name) => TeamMateLeft?.Invoke(name);
}
