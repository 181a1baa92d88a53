/*
 * Numbers the conditions and the ways to join them; a node whose type is not set is an OR.
 */
namespace Pexa.Common.WinConditions;

public enum WinConditionType
{
    Score_PassAchieved = 1000,
    Score_Value = 1001,
    Race = 1002,
    Race_Coop = 1003,
    Bot_Win_When_Players_Passed = 1004,
    Score_Top_N_After_Time = 1005,
}

public enum NodeType
{
    OR,
    AND,
}
