using Engine.Scenes.Authored;
using Newtonsoft.Json.Linq;

namespace Pexa.Common.LocoStateMachine.Authoring;

/// <summary>A machine of content/machines drives the object. The value is its name, or says too which objects are in
/// its slots; a slot that is not named holds the object itself.</summary>
sealed class MachineTrait : SceneTrait
{
    public sealed class Machine
    {
        public LocoStateMachine? Name { get; set; }

        /// <summary>Names of objects by slot.</summary>
        public Dictionary<string, string> Slots { get; set; } = [];
    }

    /// <summary>A machine's variable of this name counts the heroes on its platforms.</summary>
    const string Riders = "Riders";

    public override void Build(AuthoredObject target, JToken value)
    {
        var authored =
            value is JObject
                ? target.Read<Machine>(value)
                : new Machine { Name = target.Read<LocoStateMachine>(value) };
        if (authored.Name is not { } machine)
            throw new ContentException("\"Name\" is missing: which machine drives this?");
        target.Add(new LocoStateMachineComponent(machine));
        target.Add(new CollisionHitData.CollisionHitData());
        HitBoxTrait.AddHitMarks(target);
        target.AddBuffer<ContinuesLocoConditionData>();
        target.AddBuffer<TimerSlot>().Initialize(machine);
        target.AddBuffer<VarSlot>().Initialize(machine);
        if (machine.VarSlotsKeyToIndexMap.TryGetValue(new LocoViewSlot(Riders).Hash, out var riders))
            target.Add(new PlatformRiders { Variable = riders });
        target.Afterwards(() => FillSlots(target, machine, authored.Slots));
    }

    static void FillSlots(AuthoredObject target, LocoStateMachine machine, Dictionary<string, string> named)
    {
        var held = new AuthoredObject[machine.ViewSlotsKeyToIndexMap.Count];
        Array.Fill(held, target);
        foreach (var (slot, name) in named)
        {
            if (!machine.ViewSlotsKeyToIndexMap.TryGetValue(new LocoViewSlot(slot).Hash, out var index))
                throw new ContentException($"The machine has no slot '{slot}'.");
            held[index] = target.Find(name);
        }

        var slots = new ViewLocoSlot[held.Length];
        foreach (var (hash, index) in machine.ViewSlotsKeyToIndexMap)
        {
            slots[index] = Slot(target.World, hash, held[index].Entity);
            if (slots[index].Type == SlotType.SpecialObject)
                held[index].Add(new HitmarkSource());
            SlotContents.Gather(target, index, held[index]);
        }
        target.AddBuffer<ViewLocoSlot>().CopyFrom(slots);

        // All slots are on until the machine switches one off.
        target.Add(LocoViewSlotState.AllOn(slots.Length));
        ViewLocoSlot[] platforms = [.. slots.Where(slot => slot.Type.HasFlag(SlotType.MovingPlatform))];
        if (platforms.Length == 0)
            return;
        var providers = target.AddBuffer<MovingPlatformSMProvider>();
        foreach (var platform in platforms)
            providers.Add(new MovingPlatformSMProvider { SlotHash = platform.Hash });
        target.Add(new MovingPlatformSMProviderTag());
    }

    static ViewLocoSlot Slot(World world, uint hash, Entity entity) =>
        new()
        {
            Hash = hash,
            Value = entity,
            Type =
                world.Has<MovingPlatform.MovingPlatform>(entity) ? SlotType.MovingPlatform
                : world.Has<ItemDispenser>(entity) ? SlotType.Dispenser
                : world.Has<ItemDispenserQueueManager>(entity) ? SlotType.DispenserManager
                : world.Has<Triggers.SpecialObject>(entity) ? SlotType.SpecialObject
                : SlotType.Visual | SlotType.Collider,
        };
}
