namespace Pexa.Common.WinConditions;

/// <summary>Singleton with the rules for winning a round. The game flow enables it during play.</summary>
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
