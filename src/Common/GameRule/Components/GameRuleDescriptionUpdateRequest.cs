namespace Pexa.Common.GameRule.Components;

/// <summary>Asks the HUD to tell what the round is about; both are keys of texts. A level brings it on an object of its own,
/// which is destroyed once it was read.</summary>
public struct GameRuleDescriptionUpdateRequest : IComponent
{
    public FixedString128 GameRuleName;
    public FixedString128 GameRuleDescription;
}
