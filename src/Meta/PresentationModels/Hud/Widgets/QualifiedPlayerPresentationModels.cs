using Pexa.Client.UI.BattleUI;
using Pexa.Common.GameFlow;

namespace Pexa.Meta.PresentationModels;

public enum QualifiedState
{
    Default,
    Leading,
}

/// <summary>How near the player is to the next round.</summary>
public interface IQualifiedPlayerPresentationModel
{
    IObservable<ILabelModel> Label { get; }
    IObservable<IProgressLabelPresentationModel> Progress { get; }
    IObservable<QualifiedState> State { get; }
}

/// <summary>Where the clock ends the round: the own place, or 0 for who is out.</summary>
public sealed class QualifiedPlayerPlacePresentationModel(ILeaderboardEventReceiver receiver)
    : IQualifiedPlayerPresentationModel
{
    const string QUALIFIED_TIMER = "qualified_position";
    const int LeadingPlaces = 3;

    readonly ReactiveProperty<int> _place = new(1);

    public IObservable<ILabelModel> Label => Observable.Return(LabelModel.Alias(QUALIFIED_TIMER));
    public IObservable<QualifiedState> State =>
        _place.Select(place => place is > 0 and <= LeadingPlaces ? QualifiedState.Leading : QualifiedState.Default);

    public IObservable<IProgressLabelPresentationModel> Progress =>
        Observable.Create<IProgressLabelPresentationModel>(observer =>
        {
            var placement = new Placement();
            var label = new ProgressLabelPresentationModel(0, 0);
            observer.OnNext(label);
            return receiver
                .Updates()
                .NowAndOnEach(() => OwnPlace(placement))
                .Subscribe(place =>
                {
                    _place.Value = place;
                    label.UpdateValues(place, place - label.CurrentValue, 0);
                });
        });

    int OwnPlace(Placement placement)
    {
        var records = receiver.LeaderboardRecords;
        placement.Update(records);
        for (var i = 0; i < records.Count; i++)
            if (records[i] is { IsLocalPlayer: true, IsDropped: false } own)
                return placement.PlaceOf(own.Id);
        return 0;
    }
}

/// <summary>Elsewhere: how many have passed, of those who can.</summary>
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
            Count(label, receiver.GameScore);
            observer.OnNext(label);
            return receiver.Scores().Subscribe(score => Count(label, score));
        });

    static void Count(ProgressLabelPresentationModel label, in GameScoreModel score)
    {
        if (score.GameFlowState is GameFlowState.Play or GameFlowState.RoundIsOver)
            label.UpdateValues(score.WinnersCount, score.WinnersToPass);
        else
            label.UpdateValues(0, 0);
    }
}
