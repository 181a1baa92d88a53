namespace Pexa.Client.UI.BattleUI;

/// <summary>Reports the progress of those timers of the local hero's state machine that the HUD shows.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class PlayerTimersUpdateSystem : HudFeed<PlayerTimersEventReceiver>
{
    protected override void OnConnected() => Require<WorldContext>();

    protected override void OnUpdate()
    {
        var now = World.Singleton<WorldContext>().CurrentTick;
        var watched = Receiver.TimersToUpdate;
        foreach (var row in World.Query<OwnedLocally, LocoStateMachineComponent, TimerSlot>())
        {
            var slots = row.Buffer<TimerSlot>();
            for (var i = 0; i < watched.Count; i++)
            {
                if (!row.Get<LocoStateMachineComponent>().TryGetTimerSlotIndex(watched[i], out var index))
                    continue;
                if (index < slots.Length && slots[index].StartTime.IsValid)
                    Receiver.UpdateTimer(watched[i], now.TicksSince(slots[index].StartTime), slots[index].Duration);
                else
                    Receiver.ResetTimer(watched[i]);
            }
        }
    }
}
