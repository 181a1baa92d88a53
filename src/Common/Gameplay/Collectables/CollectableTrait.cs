/*
 * Turns the authored settings into a trigger sphere and the components that
 * CollectablesUpdateSystem and CollectablesDispenserInteractSystem work on. Build only prepares
 * data: the state starts without an item, and the update system puts the first one in once the
 * first delay is over.
 */
using Engine.Scenes.Authored;

namespace Pexa.Common.Gameplay.Collectables;

/// <summary>Makes a scene object a dispenser of coins, hoops or bubbles that players collect.</summary>
sealed class CollectableTrait : SceneTrait<CollectableTrait.Collectable>
{
    public sealed class Collectable
    {
        public CollectablesType Type { get; set; } = CollectablesType.Coin;

        /// <summary>Seconds until the next one appears after one was collected; with 0 there is only one a
        /// round.</summary>
        public float Again { get; set; }
        public float FirstDelay { get; set; }
    }

    protected override void Build(AuthoredObject target, Collectable value)
    {
        var radius = value.Type is CollectablesType.Hoop or CollectablesType.HoopGold ? 1 : 0.45f;
        target.HasOwnBody = true;
        target.AddShape(
            Collider.Sphere(new SphereGeometry(default, radius), ItemLayers.Triggers, ItemLayers.Trigger),
            null,
            RigidTransform.Identity
        );
        // `Again` = 0 becomes OneTimeSpawn, which stops the update system from refilling after the
        // first item.
        target.Add(
            new CollectablesDispenser
            {
                CollectablesType = value.Type,
                Delay = value.Again,
                FirstSpawnDelay = value.FirstDelay,
                OneTimeSpawn = value.Again == 0,
            }
        );
        // The spawn tick is set here because the update system, finding none, would wait for
        // `Delay` instead of the first delay.
        target.Add(
            new CollectablesDispenserState
            {
                IsFirstSpawn = true,
                DelayedTimeOfSpawn = DispenserTrait.TickAfter(target.World, value.FirstDelay),
            }
        );
        target.Add(new CollectablesDispenserViewData { Rotation = Quaternion.Identity, Scale = 1 });
        target.Add(new CollectablesDispenserAnimationViewData());
        target.Add(new WithCleanUpBuffer());
    }
}
