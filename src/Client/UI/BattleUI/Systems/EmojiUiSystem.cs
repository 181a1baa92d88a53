using Pexa.Common.Requests;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Reports the positions of living heroes, so that their emoji bubbles follow them.</summary>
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
            if (isAlive && World.TryGet(hero, out LocalToWorld transform))
                Receiver.UpdateControlPosition(row.Get<Identity>().ID, transform.Position, _frame);
        }
        Receiver.ClearNotUsed(_frame);
    }
}
