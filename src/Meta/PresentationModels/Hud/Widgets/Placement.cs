using Pexa.Client.UI.BattleUI;

namespace Pexa.Meta.PresentationModels;

/// <summary>The order of those who play the round: who is through comes first, in the order of arrival. Team mates
/// share an id, and so a place.</summary>
sealed class Placement
{
    readonly List<LeaderboardRecordModel> _ranked = new(16);
    readonly HashSet<uint> _visited = new(16);

    public void Update(IReadOnlyList<LeaderboardRecordModel> records)
    {
        _ranked.Clear();
        for (var i = 0; i < records.Count; i++)
            if (!records[i].IsDropped)
                _ranked.Add(records[i]);
        _ranked.Sort(Compare);
    }

    /// <summary>From 1. Who is out comes after all others.</summary>
    public int PlaceOf(uint id)
    {
        _visited.Clear();
        foreach (var other in _ranked)
        {
            if (other.Id == id)
                break;
            _visited.Add(other.Id);
        }
        return _visited.Count + 1;
    }

    static int Compare(LeaderboardRecordModel a, LeaderboardRecordModel b)
    {
        if (a.IsWinner != b.IsWinner)
            return a.IsWinner ? -1 : 1;
        if (a.IsWinner && a.ScoreInfoData.PassedIndex != b.ScoreInfoData.PassedIndex)
            return a.ScoreInfoData.PassedIndex.CompareTo(b.ScoreInfoData.PassedIndex);
        var byScore = b.ScoreInfoData.CompareTo(a.ScoreInfoData);
        return byScore != 0 ? byScore : a.Id.CompareTo(b.Id);
    }
}
