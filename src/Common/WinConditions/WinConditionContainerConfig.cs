namespace Pexa.Common.WinConditions;

/// <summary>The authored rules for winning a round: conditions that are joined by AND and OR.</summary>
public sealed class WinConditionContainerConfig
{
    public WinConditionNodeData RootNode { get; set; } = new();

    /// <summary>Finds the score that the conditions require. It is that of the first condition, where inner nodes come
    /// first.</summary>
    public bool ParseWinScore(out int score) => RootNode.ParseWinScore(out score);

    public static bool CreateFromSo(WinConditionContainerConfig config, out WinScoreInfo info)
    {
        info = default;
        return config.ParseWinScore(out info.Score);
    }
}

public sealed class WinConditionNodeData
{
    public NodeType Type { get; set; }
    public List<WinConditionNodeData> Children { get; set; } = [];
    public List<WinCondition> Conditions { get; set; } = [];

    public sealed class WinCondition
    {
        public WinConditionType Type { get; set; }
        public float Value { get; set; }
        public CompareType CompareType { get; set; }
    }

    internal bool ParseWinScore(out int score)
    {
        foreach (var child in Children)
            if (child.ParseWinScore(out score))
                return true;
        score = Conditions.Count == 0 ? 0 : Conditions[0].Value.TruncToInt();
        return Conditions.Count > 0;
    }
}
