using Pexa.Common.WinConditions;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Reports the battle's id and whether the round is a blitz. It runs all the time, since the stages of a match
/// may differ.</summary>
[InGroup<SimulationGroup>(Last = true)]
[RunsIn(WorldKind.Client)]
public sealed class BattleInfoUiUpdateSystem : HudFeed<BattleInfoEventReceiver>
{
    protected override void OnConnected() => Require<WinConditionsData>();

    protected override void OnUpdate()
    {
        World.TrySingleton(out BattleId id);
        if (World.TrySingleton(out WinConditionsData conditions))
            Receiver.UpdateBattleId(id.Value, conditions);
    }
}
