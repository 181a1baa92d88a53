using Pexa.Client.UI.BattleUI;
using Pexa.Common.Network;

namespace Pexa.Meta.PresentationModels;

/// <summary>Turns the events of the match's receivers into streams.</summary>
public static class ReceiverStreams
{
    /// <summary>Emits the state of the match in each frame.</summary>
    public static IObservable<GameFlowViewModel> Models(this IGameFlowEventReceiver flow) =>
        Of<GameFlowViewModel>(on => flow.UpdateGameFlowViewModel += on, on => flow.UpdateGameFlowViewModel -= on);

    public static IObservable<NetworkError> Errors(this IGameFlowEventReceiver flow) =>
        Of<NetworkError>(on => flow.NetworkError += on, on => flow.NetworkError -= on);

    public static IObservable<GameScoreModel> Scores(this IGameScoreUIEventReceiver score) =>
        Of<GameScoreModel>(on => score.GameScoreInfo += on, on => score.GameScoreInfo -= on);

    public static IObservable<GameModeDescriptionModel> Rules(this IGameModeUIEventReceiver mode) =>
        Of<GameModeDescriptionModel>(on => mode.GameModeInfo += on, on => mode.GameModeInfo -= on);

    public static IObservable<ItemModel> Items(this IEquippedItemInfoEventReceiver hand) =>
        Of<ItemModel>(on => hand.CurrentItem += on, on => hand.CurrentItem -= on);

    public static IObservable<Unit> Updates(this ILeaderboardEventReceiver board) =>
        Of(on => board.OnUpdate += on, on => board.OnUpdate -= on);

    public static IObservable<Unit> Toggles(this ILeaderboardEventReceiver board) =>
        Of(on => board.OnChangeShowState += on, on => board.OnChangeShowState -= on);

    public static IObservable<Unit> WinnerSceneEnds(this IRoundResultUIEventReceiver result) =>
        Of(on => result.WinnerSceneFinished += on, on => result.WinnerSceneFinished -= on);

    public static IObservable<string> TeamMatesWhoLeave(this IBattleInfoEventReceiver battle) =>
        Of<string>(on => battle.TeamMateLeft += on, on => battle.TeamMateLeft -= on);

    static IObservable<T> Of<T>(Action<Action<T>> add, Action<Action<T>> remove) =>
        Observable.Create<T>(observer =>
        {
            Action<T> handler = observer.OnNext;
            add(handler);
            return () => remove(handler);
        });

    static IObservable<Unit> Of(Action<Action> add, Action<Action> remove) =>
        Observable.Create<Unit>(observer =>
        {
            Action handler = () => observer.OnNext(Unit.Default);
            add(handler);
            return () => remove(handler);
        });
}
