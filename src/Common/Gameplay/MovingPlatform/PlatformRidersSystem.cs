using Engine.Character;

namespace Pexa.Common.Gameplay.MovingPlatform;

/// <summary>On a machine that wants to know how many heroes its platforms carry.</summary>
public struct PlatformRiders : IComponent
{
    /// <summary>Index of the variable that counts them.</summary>
    public int Variable;
}

/// <summary>Counts who rides on the platforms of machines, before these take their next step.</summary>
[InGroup<PredictedFixedStepGroup>]
[After<CharacterLocomotionSystem>]
[Before<LocoStateMachineSystem>]
public sealed class PlatformRidersSystem : SystemBase
{
    Query _machines = null!,
        _characters = null!;

    protected override void OnCreate()
    {
        Require(_machines = Query().All<PlatformRiders, VarSlot, ViewLocoSlot>().Simulated(), nameof(PlatformRiders));
        _characters = Query<KinematicCharacterBody>();
    }

    protected override void OnUpdate()
    {
        foreach (var machine in _machines)
        {
            var riders = 0;
            var slots = machine.Buffer<ViewLocoSlot>();
            foreach (var character in _characters)
            {
                var carrier = character.Get<KinematicCharacterBody>().ParentEntity;
                if (carrier.IsNull)
                    continue;
                foreach (ref readonly var slot in slots)
                    if (slot.Value == carrier && slot.Is(SlotType.MovingPlatform))
                        riders++;
            }
            machine.Buffer<VarSlot>()[machine.Get<PlatformRiders>().Variable].Value = riders;
        }
    }
}
