namespace Pexa.Common.WinConditions;

/// <summary>How rounds of this match are won. The game flow switches it on for the time of play.</summary>
public struct WinConditionsData : IComponent
{
    public bool Enabled;
    public WinConditionsContainer WinConditions;

    public readonly bool Check(
        in WinConditionCharacterAspect character,
        ref GameModeContext context,
        ConditionContainer functions
    ) => WinConditions.CheckConditions(character, ref context, functions);
}
