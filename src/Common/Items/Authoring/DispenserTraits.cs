using Engine.Scenes.Authored;
using Newtonsoft.Json.Linq;

namespace Pexa.Common.Items.Authoring;

/// <summary>Makes an object an item pool, which chooses the items of all dispensers that refer to it.</summary>
sealed class ItemPoolTrait : SceneTrait<ItemPoolTrait.Pool>
{
    public sealed class Pool
    {
        /// <summary>Items by name, with their weights.</summary>
        public Dictionary<string, float> Items { get; set; } = [];

        /// <summary>Whether items come in their order instead of at random.</summary>
        public bool InTurn { get; set; }

        /// <summary>Number of recent items that are remembered. <see cref="Repeats"/> holds the factors for an item's
        /// weight, by how often the item is among them. The very last item is never chosen again at once.</summary>
        public int Memory { get; set; } = 4;
        public float[] Repeats { get; set; } = [1, 0.4f, 0.1f];
    }

    protected override void Build(AuthoredObject target, Pool value)
    {
        if (value.Items.Count is 0 or > 254)
            throw new ContentException("A pool has 1 to 254 items.");
        if (value.Repeats.Length == 0)
            throw new ContentException("\"repeats\" needs at least one number.");
        target.Add(
            new ItemDispenserQueueManager
            {
                BufferIndex = ItemDispenserQueueManager.None,
                ItemDispenserQueueManagerPreset = new ItemDispenserQueueManagerData
                {
                    Randomize = !value.InTurn,
                    BufferLength = value.Memory,
                    Chances =
                    [
                        .. value.Items.Select(item => new ChanceEntry(
                            target.Read<ItemType>(new JValue(item.Key)),
                            item.Value
                        )),
                    ],
                    ChanceScalesBySpawnedCount = value.Repeats,
                },
            }
        );
        var ring = target.AddBuffer<LastItemBuffer>();
        for (var i = 0; i < value.Memory; i++)
            ring.Add(new LastItemBuffer { ItemIndex = ItemDispenserQueueManager.None });
        target.AddBuffer<DispenserManagerTargetBuffer>();
    }
}

/// <summary>Makes an object a dispenser, from which characters can take items.</summary>
sealed class DispenserTrait : SceneTrait<DispenserTrait.Dispenser>
{
    public sealed class Dispenser
    {
        /// <summary>Name of the object with the item pool.</summary>
        public string Pool { get; set; } = "";

        /// <summary>Seconds until the next item appears after one was taken; <see cref="FirstDelay"/> is that for the
        /// first item.</summary>
        public float Delay { get; set; } = 8;
        public float FirstDelay { get; set; } = 1;

        /// <summary>Skin of the items; if negative, each player sees the skin that they chose.</summary>
        public int Skin { get; set; } = -1;
        public float Radius { get; set; } = 0.7f;

        /// <summary>Height of the item above the object's position.</summary>
        public float Height { get; set; } = 0.9f;
    }

    protected override void Build(AuthoredObject target, Dispenser value)
    {
        var above = new Vector3(0, value.Height, 0);
        target.HasOwnBody = true;
        target.AddShape(
            Collider.Sphere(new SphereGeometry(default, value.Radius), ItemLayers.Triggers, ItemLayers.Trigger),
            null,
            new RigidTransform(Quaternion.Identity, above)
        );
        target.Add(new ItemDispenser { Delay = value.Delay, FirstSpawnDelay = value.FirstDelay });
        target.Add(
            new ItemDispenserState
            {
                IsFirstSpawn = true,
                SkinId = value.Skin,
                DelayedTimeOfSpawn = TickAfter(target.World, value.FirstDelay),
            }
        );
        target.Add(new ItemConsumableData());
        target.Add(new ItemDispenserReloadingComponent { Reference = ItemDispenserReloadingComponent.Usual });
        target.Add(new ItemDispenserReloadingIndicatorComponent());
        target.Add(new ItemDispenserViewData());
        target.Add(
            new ItemDispencerAnimationViewData
            {
                NeedOverridePositionAndRotation = true,
                Position = above,
                Rotation = Quaternion.Identity,
                Scale = 1.5f,
            }
        );
        target.Add(new WithCleanUpBuffer());
        target.Afterwards(() =>
        {
            var pool = target.Find(value.Pool).Entity;
            if (!target.World.Has<ItemDispenserQueueManager>(pool))
                throw new ContentException($"'{value.Pool}' has no \"itemPool\".");
            target
                .World.Buffer<DispenserManagerTargetBuffer>(pool)
                .Add(new DispenserManagerTargetBuffer { Target = target.Entity });
            target.Add(new ItemDispenserManagerLink { Manager = pool });
        });
    }

    /// <summary>Returns the tick that is `seconds` after the present.</summary>
    internal static NetworkTick TickAfter(World world, float seconds) =>
        world.TrySingleton(out NetworkTime time) && world.TrySingleton(out TickRate rate)
            ? time.ServerTick.Add(TimeExtensions.TicksByRate(seconds, rate.SimulationTickRate))
            : default;
}
