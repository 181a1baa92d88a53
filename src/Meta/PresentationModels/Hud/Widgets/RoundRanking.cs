using Pexa.Client.UI.BattleUI;

namespace Pexa.Meta.PresentationModels;

/// <summary>Ranks the players of a round. Those who have qualified come first, in the order in which they did. Team
/// mates share an id, and therefore a rank.</summary>
sealed class RoundRanking
{
    readonly List<LeaderboardRecordModel> _ranked = new(16);
    readonly HashSet<uint> _idsAhead = new(16);

    public void Update(IReadOnlyList<LeaderboardRecordModel> records)
    {
        _ranked.Clear();
        for (var i = 0; i < records.Count; i++)
            if (!records[i].IsDropped)
                _ranked.Add(records[i]);
        _ranked.Sort(Compare);
    }

    /// <summary>Returns the rank, from 1. A player who is out ranks after all others.</summary>
    public int RankOf(uint id)
    {
        _idsAhead.Clear();
        foreach (var other in _ranked)
        {
            if (other.Id == id)
                break;
            _idsAhead.Add(other.Id);
        }
        return _idsAhead.Count + 1;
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
