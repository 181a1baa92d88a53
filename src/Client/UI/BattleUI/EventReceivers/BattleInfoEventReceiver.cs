using Pexa.Common.WinConditions;

namespace Pexa.Client.UI.BattleUI;

public enum CoreUiGameMode
{
    Default,
    Blitz,
}

public interface IBattleInfoEventReceiver
{
    /// <summary>Gives the name of a team mate who has gone for good.</summary>
    event Action<string>? TeamMateLeft;

    /// <summary>Empty in a match without a server.</summary>
    FixedString512 BattleId { get; }

    /// <summary>Of the round that is played, or was played last.</summary>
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
