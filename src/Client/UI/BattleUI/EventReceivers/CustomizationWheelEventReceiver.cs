/*
 * Keeps its own copy of the wheel's slots and raises an event only when their number, or the type
 * or id of one of them, differs from the last update.
 */
using System.Reactive;
using Engine.Reactive;
using Pexa.Common.Combat.Shake.Components;

namespace Pexa.Client.UI.BattleUI;

public interface ICustomizationWheelEventReceiver
{
    /// <summary>Slots of the local player's wheel. The list is replaced when the number of slots changes.</summary>
    IReadOnlyList<WheelSlot> WheelSlots { get; }
    IObservable<Unit> OnUpdate { get; }
}

public sealed class CustomizationWheelEventReceiver : SceneBehaviour, ICustomizationWheelEventReceiver
{
    readonly ReactiveEvent<Unit> _onUpdate = new();
    WheelSlot[]? _slots;

    public IReadOnlyList<WheelSlot> WheelSlots => _slots ?? [];
    public IObservable<Unit> OnUpdate => _onUpdate;

    public void UpdateSlots(ReadOnlySpan<WheelSlot> slots)
    {
        var changed = false;
        // Before the first update the length is null, which equals no number, so that update
        // allocates and raises the event even for zero slots.
        if (_slots?.Length != slots.Length)
        {
            _slots = new WheelSlot[slots.Length];
            changed = true;
        }
        for (var i = 0; i < slots.Length; i++)
            changed |= slots[i].CustomizationType != _slots[i].CustomizationType || slots[i].Id != _slots[i].Id;
        // Copied before the event is raised, so that listeners who read WheelSlots find the new
        // values.
        slots.CopyTo(_slots);
        if (changed)
            _onUpdate.Raise(Unit.Default);
    }
}
