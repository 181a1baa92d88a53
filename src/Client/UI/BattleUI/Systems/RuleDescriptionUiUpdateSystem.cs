using Pexa.Common.GameRule.Components;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Reports the title and description of a level once.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class RuleDescriptionUiUpdateSystem : HudFeed<GameModeUIEventReceiver>
{
    protected override void OnConnected()
    {
        Require<GameRuleComponent>();
        Require<GameRuleDescriptionUpdateRequest>();
    }

    protected override void OnUpdate()
    {
        var entity = Query<GameRuleDescriptionUpdateRequest>().First;
        var request = World.Get<GameRuleDescriptionUpdateRequest>(entity);
        Receiver.SetGameRule(request.GameRuleName, request.GameRuleDescription);
        World.Destroy(entity);
    }
}
