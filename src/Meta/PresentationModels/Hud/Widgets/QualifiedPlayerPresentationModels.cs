/*
 * Offers two ways to show the chance of qualifying, both behind one interface. The place model
 * ranks the leaderboard records with RoundRanking at each update, and the score model copies the
 * counts of winners from the game score. In both, Progress emits one label object per subscription
 * and afterwards changes that object's values, so an observer must watch the label and not wait
 * for another one.
 */
using Pexa.Client.UI.BattleUI;
using Pexa.Common.GameFlow;

namespace Pexa.Meta.PresentationModels;

public enum QualifiedState
{
    Default,
    Leading,
}

/// <summary>Shows how close the player is to reaching the next round.</summary>
public interface IQualifiedPlayerPresentationModel
{
    IObservable<ILabelModel> Label { get; }
    IObservable<IProgressLabelPresentationModel> Progress { get; }
    IObservable<QualifiedState> State { get; }
}

/// <summary>For rounds that end by the clock: shows the player's rank, or 0 if they are out.</summary>
public sealed class QualifiedPlayerPlacePresentationModel(ILeaderboardEventReceiver receiver)
    : IQualifiedPlayerPresentationModel
{
    const string QUALIFIED_TIMER = "qualified_position";
    const int LeadingRanks = 3;

    /// <summary>
    /// Written only by the subscription in Progress, so State follows the real rank only while
    /// Progress is subscribed. Until the first calculation it is 1, which State reports as Leading.
    /// </summary>
    readonly ReactiveProperty<int> _rank = new(1);

    public IObservable<ILabelModel> Label => Observable.Return(LabelModel.Alias(QUALIFIED_TIMER));
    /// <summary>
    /// Rank 0 stands for a player who is out, so the lower bound keeps them from counting as
    /// Leading.
    /// </summary>
    public IObservable<QualifiedState> State =>
        _rank.Select(rank => rank is > 0 and <= LeadingRanks ? QualifiedState.Leading : QualifiedState.Default);

    public IObservable<IProgressLabelPresentationModel> Progress =>
        Observable.Create<IProgressLabelPresentationModel>(observer =>
        {
            // Reuses its buffers between updates, and each subscription has its own.
            var ranking = new RoundRanking();
            var label = new ProgressLabelPresentationModel(0, 0);
            observer.OnNext(label);
            return receiver
                .Updates()
                .NowAndOnEach(() => LocalPlayerRank(ranking))
                .Subscribe(rank =>
                {
                    _rank.Value = rank;
                    // The difference is taken from the label's old value before the update
                    // replaces it: moving from rank 5 to rank 3 passes -2. The last argument is
                    // the maximum, which a rank doesn't have.
                    label.UpdateValues(rank, rank - label.CurrentValue, 0);
                });
        });

    /// <summary>
    /// Returns 0 if the local player has dropped out or has no record. The check is needed because
    /// RankOf would give a dropped player the rank after all others instead. Ranks count distinct
    /// ids, so a player behind two team mates with a shared id is second.
    /// </summary>
    int LocalPlayerRank(RoundRanking ranking)
    {
        var records = receiver.LeaderboardRecords;
        ranking.Update(records);
        for (var i = 0; i < records.Count; i++)
            if (records[i] is { IsLocalPlayer: true, IsDropped: false } own)
                return ranking.RankOf(own.Id);
        return 0;
    }
}

/// <summary>For all other rounds: shows how many players have qualified, and how many can; 0 until play begins.</summary>
public sealed class QualifiedPlayerScorePresentationModel(IGameScoreUIEventReceiver receiver)
    : IQualifiedPlayerPresentationModel
{
    const string QUALIFIED_SCORE = "qualified_fight_label";

    public IObservable<ILabelModel> Label => Observable.Return(LabelModel.Alias(QUALIFIED_SCORE));
    public IObservable<QualifiedState> State => Observable.Return(QualifiedState.Default);

    public IObservable<IProgressLabelPresentationModel> Progress =>
        Observable.Create<IProgressLabelPresentationModel>(observer =>
        {
            var label = new ProgressLabelPresentationModel(0, 0);
            // Fills the label before it is emitted, so the observer doesn't first see 0 of 0 in a
            // round that is already being played.
            Count(label, receiver.GameScore);
            observer.OnNext(label);
            return receiver.Scores().Subscribe(score => Count(label, score));
        });

    static void Count(ProgressLabelPresentationModel label, in GameScoreModel score)
    {
        // The counts stay visible once the round is over; in all other phases both are set to 0.
        if (score.GameFlowState is GameFlowState.Play or GameFlowState.RoundIsOver)
            label.UpdateValues(score.WinnersCount, score.WinnersToPass);
        else
            label.UpdateValues(0, 0);
    }
}
