namespace Pexa.Meta.PresentationModels;

public enum BattleGameMode
{
    SoloMode,
    TeamMode,
    ArcadeMode,
}

/// <summary>What the fight button plays.</summary>
public interface IBattleGameModeModel
{
    IReadOnlyReactiveProperty<BattleGameMode> BattleGameMode { get; }
    void SetGameMode(BattleGameMode mode);
}
