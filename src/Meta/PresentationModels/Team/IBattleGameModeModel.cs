namespace Pexa.Meta.PresentationModels;

public enum BattleGameMode
{
    SoloMode,
    TeamMode,
    ArcadeMode,
}

/// <summary>The game mode that the fight button starts.</summary>
public interface IBattleGameModeModel
{
    IReadOnlyReactiveProperty<BattleGameMode> BattleGameMode { get; }
    void SetGameMode(BattleGameMode mode);
}
