using Pexa.Client.UI.BattleUI;

namespace Pexa.Meta.PresentationModels;

/// <summary>The order of those who still compete. Team mates share an id, and so a place.</summary>
sealed class Placement
{
    readonly List<(uint Id, UIScoreInfoData Score)> _ranked = new(16);
    readonly HashSet<uint> _visited = new(16);

    public void Update(IReadOnlyList<LeaderboardRecordModel> records)
    {
        _ranked.Clear();
        for (var i = 0; i < records.Count; i++)
            if (records[i] is { IsWinner: false, IsDropped: false } record)
                _ranked.Add((record.Id, record.ScoreInfoData));
        _ranked.Sort(static (a, b) => b.Score.CompareTo(a.Score) is not 0 and var order ? order : a.Id.CompareTo(b.Id));
    }

    /// <summary>From 1. Who no longer competes comes after all who do.</summary>
    public int PlaceOf(uint id)
    {
        _visited.Clear();
        foreach (var (other, _) in _ranked)
        {
            if (other == id)
                break;
            _visited.Add(other);
        }
        return _visited.Count + 1;
    }
}
