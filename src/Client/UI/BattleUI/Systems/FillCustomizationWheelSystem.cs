namespace Pexa.Client.UI.BattleUI;

/// <summary>Reports the slots of the local player's wheel.</summary>
[InGroup<SimulationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class FillCustomizationWheelSystem : HudFeed<CustomizationWheelEventReceiver>
{
    Query _wheels = null!;
    int _frameCounter;

    protected override void OnConnected() =>
        Require(_wheels = World.Query<WheelSlot, OwnedLocally>(), "the local player's wheel");

    protected override void OnUpdate()
    {
        if (Receiver.IsDestroyed)
            return;
        if (UiSystemHelper.ShouldUpdate(ref _frameCounter, UiSystemHelper.CUSTOMIZATION_WHEEL_UPDATE_FREQUENCY))
            Receiver.UpdateSlots(World.Buffer<WheelSlot>(_wheels.First).Span);
    }
}
