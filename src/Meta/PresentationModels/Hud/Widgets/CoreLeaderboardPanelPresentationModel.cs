using Pexa.Client.UI.BattleUI;

namespace Pexa.Meta.PresentationModels;

public interface ICoreLeaderboardPanelPresentationModel
{
    /// <summary>The rows, sorted by rank. Emits a new list only when the number of rows
    /// changes. Otherwise the list updates itself.</summary>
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

    /// <summary>The rows for one subscriber. There is one for each player or team in the round.</summary>
    sealed class Rows(
        ILeaderboardEventReceiver receiver,
        CoreLeaderboardConfig config,
        IObserver<CommonCollectionModel> observer
    ) : IDisposable
    {
        readonly RoundRanking _ranking = new();
        readonly Dictionary<uint, LeaderboardPlayerLabelPresentationModel> _rows = new(16);
        readonly List<LeaderboardPlayerLabelPresentationModel> _sorted = new(16);
        readonly HashSet<uint> _playingIds = new(16);
        CommonCollectionModel? _collection;
        int _lastCount = -1;
        UIScoreInfoData _target;
        int _teamsToPass;

        public void Update()
        {
            var records = receiver.LeaderboardRecords;
            _ranking.Update(records);
            RemoveRowsOfPreviousRound();
            _playingIds.Clear();
            var haveRowsChanged = false;
            for (var i = 0; i < records.Count; i++)
            {
                if (records[i].IsDropped)
                    continue;
                _playingIds.Add(records[i].Id);
                haveRowsChanged |= AddOrUpdateRow(records[i]);
            }
            haveRowsChanged |= RemoveDroppedPlayers();

            if (haveRowsChanged)
            {
                _sorted.Clear();
                _sorted.AddRange(_rows.Values);
            }
            if (haveRowsChanged || !IsInOrder())
                Publish();
        }

        public void Dispose()
        {
            foreach (var row in _rows.Values)
                row.Dispose();
        }

        /// <summary>Updates the record's row, or creates it and returns true. The row of a team is created again when
        /// the local player turns out to be in the team.</summary>
        bool AddOrUpdateRow(in LeaderboardRecordModel record)
        {
            var rank = _ranking.RankOf(record.Id);
            var score = record.ScoreInfoData.GetCurrentConditionScore();
            if (_rows.TryGetValue(record.Id, out var row) && (row.LocalPlayer || !record.IsLocalPlayer))
            {
                row.UpdateScore(score, rank, record.IsFinished);
                return false;
            }

            row?.Dispose();
            var name = record.Name;
            _rows[record.Id] = new LeaderboardPlayerLabelPresentationModel(
                receiver.ConditionData.GetCurrentConditionScore(),
                new LabelModel(name.Name.Text, isAlias: name.IsTeam),
                score,
                rank,
                record.IsLocalPlayer,
                config,
                showMaxScore: receiver.ConditionData.WinCondition.HasAny(UIWinCondition.Race),
                record.WinCondition,
                receiver.TeamsToPass,
                name.IsTeam ? name.Color : null
            );
            return true;
        }

        /// <summary>Removes all rows if the round's target has changed, because the rows contain it. This happens to
        /// spectators, who keep the leaderboard from one round to the next.</summary>
        void RemoveRowsOfPreviousRound()
        {
            if (_target == receiver.ConditionData && _teamsToPass == receiver.TeamsToPass)
                return;
            _target = receiver.ConditionData;
            _teamsToPass = receiver.TeamsToPass;
            Dispose();
            _rows.Clear();
        }

        /// <summary>Removes the rows of players who are out. Returns true if there were any.</summary>
        bool RemoveDroppedPlayers()
        {
            if (_rows.Count == _playingIds.Count)
                return false;
            foreach (var (id, row) in _rows)
            {
                if (_playingIds.Contains(id))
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
