/*
 * Looks up, by type of condition, the function that decides whether a player meets it. The factory
 * writes the table out by hand, and a condition in the rules asks the container for its function
 * at each check. The context goes to the function by reference, so what one function changes there
 * holds for the players checked after it.
 */
namespace Pexa.Common.WinConditions;

/// <summary>Checks whether a player meets a condition.</summary>
public delegate bool WinConditionDelegate(
    in WinConditionCharacterAspect character,
    in ConditionValue value,
    ref GameModeContext context
);

/// <summary>Marks the function that checks a type of condition.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class WinConditionAttribute(WinConditionType conditionType) : Attribute
{
    public WinConditionType ConditionType => conditionType;
}

/// <summary>Maps the types of conditions to their functions.</summary>
public sealed class ConditionContainer(Dictionary<WinConditionType, WinConditionDelegate> functions)
{
    /// <summary>
    /// Gives null for a type without an entry, which WinCondition.Check takes as not met.
    /// </summary>
    public WinConditionDelegate? Find(WinConditionType type) => functions.GetValueOrDefault(type);
}

public static class WinConditionContainerFactory
{
    /// <summary>
    /// The attributes on the functions are not read here, so a new condition also needs an entry in
    /// this table.
    /// </summary>
    public static ConditionContainer Create() =>
        new(
            new()
            {
                [WinConditionType.Bot_Win_When_Players_Passed] = BotConditions.Bot_Win_When_Players_Passed,
                [WinConditionType.Race] = RaceCondition.Race,
                [WinConditionType.Race_Coop] = RaceCondition.RaceCoop,
                [WinConditionType.Score_PassAchieved] = ScoreConditions.PassAchieved,
                [WinConditionType.Score_Value] = ScoreConditions.Value,
                [WinConditionType.Score_Top_N_After_Time] = ScoreConditions.Score_Top_N_After_Time,
            }
        );
}
