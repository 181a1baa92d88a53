namespace Pexa.Common.Bot;

/// <summary>How skilled each bot is, which depends on the rating of the room.</summary>
partial class BehaviorTreeManager
{
    const float SkillLevelDelay = 5;

    float _lastTimeSkillLevelsAreSet;
    int _cachedSkillBracketMmr = -1;
    BotSkillBracketSettings _cachedSkillBracket;

    public Dictionary<Entity, SkillLevel> SkillLevels { get; } = new(12);

    /// <summary>Assigns the skill levels again, but only every few seconds. Until a bot gets its level, it counts as
    /// weak.</summary>
    public void SetSkillLevels()
    {
        if (Time - _lastTimeSkillLevelsAreSet < SkillLevelDelay)
            return;
        _lastTimeSkillLevelsAreSet = Time;
        SkillLevels.Clear();
        CacheSkillBracket();
        var count = 0;
        foreach (var bot in ActiveBehaviors)
            if (bot.IsActive)
                count++;
        var (hard, medium) = Shares(count, _cachedSkillBracket);
        foreach (var bot in ActiveBehaviors)
        {
            if (!bot.IsActive)
                continue;
            SkillLevels[bot.CharacterEntity] =
                hard-- > 0 ? SkillLevel.Hard
                : medium-- > 0 ? SkillLevel.Medium
                : SkillLevel.Weak;
        }
    }

    /// <summary>Returns how many of `count` bots are hard and medium; the others are weak.</summary>
    public static (int hard, int medium) Shares(int count, in BotSkillBracketSettings bracket)
    {
        float total = bracket.WeakBotProportion + bracket.MediumBotProportion + bracket.HardBotProportion;
        if (total == 0)
            total = 1;
        return (
            (count * bracket.HardBotProportion / total).TruncToInt(),
            (count * bracket.MediumBotProportion / total).TruncToInt()
        );
    }

    void CacheSkillBracket()
    {
        var rating = RatingProvider.GetRating();
        if (_cachedSkillBracketMmr == rating)
            return;
        _cachedSkillBracketMmr = rating;
        var brackets = _content.Settings.Skill.Brackets;
        if (brackets.Count == 0)
            return;
        brackets.Sort((a, b) => a.LowerMmrBorder.CompareTo(b.LowerMmrBorder));
        _cachedSkillBracket = brackets[0];
        foreach (var bracket in brackets)
            if (bracket.LowerMmrBorder <= rating)
                _cachedSkillBracket = bracket;
    }
}
