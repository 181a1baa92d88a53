using Pexa.Common.Requests;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Tells where the living heroes are, for their bubbles to follow.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class EmojiUiSystem : HudFeed<EmojiEventReceiver>
{
    int _frame;

    protected override void OnConnected() => Require<GameFlowData>();

    protected override void OnUpdate()
    {
        _frame++;
        foreach (var row in World.Query<Identity, CharacterLink>())
        {
            var hero = row.Get<CharacterLink>().CharacterEntity;
            var isAlive = World.TryGet(hero, out IsDead dead) && !dead.IsConfirmedDead();
            if (isAlive && World.TryGet(hero, out LocalToWorld place))
                Receiver.UpdateControlPosition(row.Get<Identity>().ID, place.Position, _frame);
        }
        Receiver.ClearNotUsed(_frame);
    }
}
