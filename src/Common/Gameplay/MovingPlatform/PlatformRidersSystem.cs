using Engine.Character;

namespace Pexa.Common.Gameplay.MovingPlatform;

/// <summary>On a state machine that wants to know how many heroes stand on its platforms.</summary>
public struct PlatformRiders : IComponent
{
    /// <summary>Index of the machine's variable that receives the number.</summary>
    public int Variable;
}

/// <summary>Counts the characters on the platforms of state machines, before the machines run.</summary>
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
