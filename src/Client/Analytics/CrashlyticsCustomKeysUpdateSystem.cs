/*
 * Compares the battle id and the round number with the values last passed on, and calls the
 * receiver only for one that differs. While a singleton is absent, its last value stays as it is.
 */
namespace Pexa.Client.Analytics;

/// <summary>Keeps the battle id and round number in crash reports up to date.</summary>
[RunsIn(WorldKind.Client)]
[InGroup<SimulationGroup>(Last = true)]
public sealed class CrashlyticsCustomKeysUpdateSystem : HudFeed<CrashlyticsCustomKeysUpdateReceiver>
{
    string? _lastBattleId;
    int _lastRoundNumber;

    protected override void OnConnected() { }

    protected override void OnUpdate()
    {
        if (World.TrySingleton(out BattleId battle) && battle.Value.Text != _lastBattleId)
            Receiver.UpdateBattleId(_lastBattleId = battle.Value.Text);
        if (World.TrySingleton(out GameFlowData flow) && flow.Round != _lastRoundNumber)
            Receiver.UpdateRoundNumber(_lastRoundNumber = flow.Round);
    }
}
