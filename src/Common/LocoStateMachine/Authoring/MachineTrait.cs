using Engine.Scenes.Authored;
using Newtonsoft.Json.Linq;

namespace Pexa.Common.LocoStateMachine.Authoring;

/// <summary>Makes a state machine of content/machines control the object. The value is the machine's name, or an object
/// that also says which scene objects are in its view slots. A slot that isn't listed holds the object
/// itself.</summary>
sealed class MachineTrait : SceneTrait
{
    public sealed class Machine
    {
        public LocoStateMachine? Name { get; set; }

        /// <summary>Names of scene objects, by the name of the view slot.</summary>
        public Dictionary<string, string> Slots { get; set; } = [];
    }

    /// <summary>Name of the machine's variable that receives the number of heroes on its platforms.</summary>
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

    static void FillSlots(AuthoredObject target, LocoStateMachine machine, Dictionary<string, string> objectNames)
    {
        var contents = new AuthoredObject[machine.ViewSlotsKeyToIndexMap.Count];
        Array.Fill(contents, target);
        foreach (var (slot, name) in objectNames)
        {
            if (!machine.ViewSlotsKeyToIndexMap.TryGetValue(new LocoViewSlot(slot).Hash, out var index))
                throw new ContentException($"The machine has no slot '{slot}'.");
            contents[index] = target.Find(name);
        }

        var slots = new ViewLocoSlot[contents.Length];
        foreach (var (hash, index) in machine.ViewSlotsKeyToIndexMap)
        {
            slots[index] = Slot(target.World, hash, contents[index].Entity);
            if (slots[index].Type == SlotType.SpecialObject)
                contents[index].Add(new HitmarkSource());
            SlotContents.Gather(target, index, contents[index]);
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
