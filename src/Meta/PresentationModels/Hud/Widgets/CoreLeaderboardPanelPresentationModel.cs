using Pexa.Client.UI.BattleUI;

namespace Pexa.Meta.PresentationModels;

public interface ICoreLeaderboardPanelPresentationModel
{
    /// <summary>In the order of places. A new list comes only when the number of rows changes.</summary>
    IObservable<CommonCollectionModel> Players { get; }
    IReadOnlyReactiveProperty<string> State { get; }
    IObservable<bool> ShowMobileControls { get; }
    bool ShowBackground { get; }
}

public sealed class CoreLeaderboardPanelPresentationModel(
    ILeaderboardEventReceiver receiver,
    CoreLeaderboardConfig config,
    IInputDeviceDetector devices,
    bool shown,
    bool showBackground
) : ICoreLeaderboardPanelPresentationModel, IDisposable
{
    public const string OPEN_STATE = "Opened";
    public const string CLOSE_STATE = "Closed";

    readonly ReactiveProperty<string> _state = new(shown ? OPEN_STATE : CLOSE_STATE);

    public IObservable<CommonCollectionModel> Players =>
        Observable.Create<CommonCollectionModel>(observer =>
        {
            var rows = new Rows(receiver, config, observer);
            if (receiver.LeaderboardRecords.Count > 0)
                rows.Update();
            else
                observer.OnNext(new CommonCollectionModel([]));
            return new CompositeDisposable(receiver.Updates().Subscribe(_ => rows.Update()), rows);
        });

    public IReadOnlyReactiveProperty<string> State => _state;
    public IObservable<bool> ShowMobileControls =>
        devices.CurrentDeviceType.Select(device => device == InputDeviceType.Touch);
    public bool ShowBackground => showBackground;

    public void ShowLeaderboard(bool show) => _state.Value = show ? OPEN_STATE : CLOSE_STATE;

    public void Dispose() => _state.Dispose();

    /// <summary>The rows of one subscriber: one for each who is in the round.</summary>
    sealed class Rows(
        ILeaderboardEventReceiver receiver,
        CoreLeaderboardConfig config,
        IObserver<CommonCollectionModel> observer
    ) : IDisposable
    {
        readonly Placement _placement = new();
        readonly Dictionary<uint, LeaderboardPlayerLabelPresentationModel> _rows = new(16);
        readonly List<LeaderboardPlayerLabelPresentationModel> _sorted = new(16);
        readonly HashSet<uint> _playing = new(16);
        CommonCollectionModel? _collection;
        int _lastCount = -1;
        UIScoreInfoData _target;
        int _teamsToPass;

        public void Update()
        {
            var records = receiver.LeaderboardRecords;
            _placement.Update(records);
            DropRowsOfOtherRound();
            _playing.Clear();
            var hasOtherRows = false;
            for (var i = 0; i < records.Count; i++)
            {
                if (records[i].IsDropped)
                    continue;
                _playing.Add(records[i].Id);
                hasOtherRows |= Take(records[i]);
            }
            hasOtherRows |= RemoveWhoIsOut();

            if (hasOtherRows)
            {
                _sorted.Clear();
                _sorted.AddRange(_rows.Values);
            }
            if (hasOtherRows || !IsInOrder())
                Publish();
        }

        public void Dispose()
        {
            foreach (var row in _rows.Values)
                row.Dispose();
        }

        /// <summary>True when the record needed a new row. A team's row is made anew once the own player turns out to
        /// be in it.</summary>
        bool Take(in LeaderboardRecordModel record)
        {
            var place = _placement.PlaceOf(record.Id);
            var score = record.ScoreInfoData.GetCurrentConditionScore();
            if (_rows.TryGetValue(record.Id, out var row) && (row.LocalPlayer || !record.IsLocalPlayer))
            {
                row.UpdateScore(score, place, record.IsFinished);
                return false;
            }

            row?.Dispose();
            var name = record.Name;
            _rows[record.Id] = new LeaderboardPlayerLabelPresentationModel(
                receiver.ConditionData.GetCurrentConditionScore(),
                new LabelModel(name.Name.Text, isAlias: name.IsTeam),
                score,
                place,
                record.IsLocalPlayer,
                config,
                showMaxScore: receiver.ConditionData.WinCondition.HasAny(UIWinCondition.Race),
                record.WinCondition,
                receiver.TeamsToPass,
                name.IsTeam ? name.Color : null
            );
            return true;
        }

        /// <summary>What counts in a round is written into its rows. Who watches keeps the board from one round to the
        /// next.</summary>
        void DropRowsOfOtherRound()
        {
            if (_target == receiver.ConditionData && _teamsToPass == receiver.TeamsToPass)
                return;
            _target = receiver.ConditionData;
            _teamsToPass = receiver.TeamsToPass;
            Dispose();
            _rows.Clear();
        }

        /// <summary>True when there was anybody to remove.</summary>
        bool RemoveWhoIsOut()
        {
            if (_rows.Count == _playing.Count)
                return false;
            foreach (var (id, row) in _rows)
            {
                if (_playing.Contains(id))
                    continue;
                _rows.Remove(id);
                row.Dispose();
            }
            return true;
        }

        bool IsInOrder()
        {
            for (var i = 1; i < _sorted.Count; i++)
                if (_sorted[i - 1].Place.Value > _sorted[i].Place.Value)
                    return false;
            return true;
        }

        void Publish()
        {
            _sorted.Sort(static (a, b) => a.Place.Value.CompareTo(b.Place.Value));
            if (_collection != null && _sorted.Count == _lastCount)
            {
                _collection.UpdateItems(_sorted);
                return;
            }

            _lastCount = _sorted.Count;
            _collection = new CommonCollectionModel(_sorted);
            observer.OnNext(_collection);
        }
    }
}
