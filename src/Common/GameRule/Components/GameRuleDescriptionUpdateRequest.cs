namespace Pexa.Common.GameRule.Components;

/// <summary>Request for the HUD to explain the rules of the round. Both fields are keys of texts. Each level contains
/// an entity with such a request, which is destroyed once it has been read.</summary>
public struct GameRuleDescriptionUpdateRequest : IComponent
{
    public FixedString128 GameRuleName;
    public FixedString128 GameRuleDescription;
}
