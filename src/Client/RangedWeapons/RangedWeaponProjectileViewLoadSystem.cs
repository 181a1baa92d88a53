/*
 * Gives each projectile that lacks VisualLoadRequestMarkComponent a view entity as its child.
 * ViewOf picks the prefab, OnUpdate instantiates and links it, and the mark then takes the
 * projectile out of the query, so that it gets one view only.
 */
using Pexa.Common.Ranged;

namespace Pexa.Client.RangedWeapons;

/// <summary>Creates the visible part of each new projectile, by its weapon and skin. It is destroyed with the
/// projectile.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class RangedWeaponProjectileViewLoadSystem : SystemBase
{
    Query _withoutView = null!;

    protected override void OnCreate()
    {
        Require<ItemWithRangedWeaponAssociationSingletonStorage>();
        Require<RangedWeaponsSettingsSingletonStorage>();
        Require<RangedWeaponProjectileViewElement>();
        Require<RangedWeaponProjectileSkinStorage>();
        Require(
            _withoutView = Query().All<RangedWeaponProjectile>().Absent<VisualLoadRequestMarkComponent>(),
            nameof(RangedWeaponProjectile)
        );
    }

    protected override void OnUpdate()
    {
        // The loop adds components to the projectiles, which changes what the query matches, so it
        // walks over a copy.
        using var projectiles = _withoutView.Copy();
        foreach (var projectile in projectiles)
        {
            var view = World.Instantiate(ViewOf(World.Get<RangedWeaponProjectile>(projectile)));
            World.Add(view, new Parent(projectile));
            var linked = World.AddBuffer<LinkedEntity>(projectile);
            // An empty list gets the projectile itself first, then the view; a list that already
            // has entries only gains the view.
            if (linked.IsEmpty)
                linked.Add(new LinkedEntity(projectile));
            linked.Add(new LinkedEntity(view));
            World.Add<VisualLoadRequestMarkComponent>(projectile);
        }
    }

    Entity ViewOf(in RangedWeaponProjectile projectile)
    {
        // Three lookups must succeed in turn: item type to preset hash, hash and skin to index,
        // index to a view entity that isn't null. If any fails, the default view is used.
        if (
            World
                .Singleton<ItemWithRangedWeaponAssociationSingletonStorage>()
                .TryGetItemRangedPresetHash(projectile.ItemType, out var hash)
            && World
                .Singleton<RangedWeaponProjectileSkinStorage>()
                .TryGetSkinViewIndex(hash, projectile.ItemSkinId, out var index)
            && World.SingletonBuffer<RangedWeaponProjectileViewElement>()[index].ProjectileViewEntity
                is { IsNull: false } own
        )
            return own;
        return World.Singleton<RangedWeaponsSettingsSingletonStorage>().DefaultProjectileViewObject;
    }
}
