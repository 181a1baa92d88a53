namespace Pexa.Meta.PresentationModels;

public enum GamePlayUiState
{
    Default,
    WinByTimer,
}

/// <summary>The HUD of a match. A widget is shown while its stream carries a model.</summary>
public interface ICoreUIPresentationModel
{
    IObservable<IGameModeDescriptionPresentationModel> GameModeDescription { get; }
    IObservable<IGameTimeLabelPresentationModel> GameTime { get; }

    /// <summary>Number of players who are ready, and of all players.</summary>
    IObservable<IProgressLabelPresentationModel?> SearchingLabel { get; }

    /// <summary>3, 2 and 1 before the round starts, and 0 when it does.</summary>
    IObservable<int> Countdown { get; }

    /// <summary>5 to 1 before the time of the round is up.</summary>
    IObservable<int> LastSeconds { get; }
    IObservable<IRoundResultPresentationModel?> RoundResult { get; }
    IObservable<IRoundResultLabelPresentationModel?> ShortRoundResult { get; }
    IReadOnlyReactiveProperty<GameFlowUiState> State { get; }
    IObservable<ICurrentGameScoreLabelPresentationModel> Score { get; }
    IObservable<IHurryUpLabelPresentationModel?> HurryUpLabel { get; }
    IObservable<IQualifiedPlayerPresentationModel?> QualifiedPlayer { get; }
    IObservable<SpectatorPresentationModel?> Spectator { get; }
    IObservable<ICoreLeaderboardPanelPresentationModel?> Leaderboard { get; }
    IObservable<IDeathScreenModel?> DeathScreen { get; }
    IObservable<ICoreWheelMenuPresentationModel?> WheelMenu { get; }

    /// <summary>False while the wheel cools down.</summary>
    IReadOnlyReactiveProperty<bool> CustomizationWheelButtonState { get; }

    /// <summary>True while the wheel is open.</summary>
    IObservable<bool> ShowBackgroundTint { get; }
    IObservable<Unit> ShowTransitionScreen { get; }
    IObservable<Unit> HideTransitionScreen { get; }
    IObservable<GamePlayUiState> GamePlayState { get; }
    IObservable<INetworkStatusPresentationModel> NetworkStatus { get; }

    /// <summary>True while nothing arrives from the match server.</summary>
    IObservable<bool> IsReconnecting { get; }
    IButtonModel LeaveLostMatchButton { get; }
    IButtonModel SettingsButton { get; }
    IReadOnlyReactiveProperty<IModule?> CurrentModule { get; }

    /// <summary>Opens the settings. While a result is shown, it does nothing and returns false.</summary>
    bool TryOpenSettings();
}
