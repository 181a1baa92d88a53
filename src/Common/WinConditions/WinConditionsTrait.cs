using Engine.Scenes.Authored;
using Pexa.Common.GameRule.Components;

namespace Pexa.Common.WinConditions;

/// <summary>Sets the rules for winning a round, and with them the score that the round asks for.</summary>
sealed class WinConditionsTrait : SceneTrait<WinConditionContainerConfig>
{
    protected override void Build(AuthoredObject target, WinConditionContainerConfig value)
    {
        target.Add(new WinConditionsData { WinConditions = WinConditionsContainer.CreateFromSo(value) });
        WinConditionContainerConfig.CreateFromSo(value, out var score);
        target.Add(score);
    }
}
