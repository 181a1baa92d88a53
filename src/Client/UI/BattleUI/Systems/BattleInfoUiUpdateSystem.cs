using Pexa.Common.WinConditions;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Tells which battle this is, and whether its round is a blitz. It keeps running, since the stages of one match may be
/// of different kinds.</summary>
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
