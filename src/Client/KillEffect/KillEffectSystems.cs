/*
 * Shows a kill from the burst to the cleanup, driven by HasKillEffect on the victim. While its
 * EffectEnabled is set, one system creates an effect entity, stores it in HasKillEffect.KillEffect
 * and attaches a pooled particle object. Others then steer the particles to the killer and, for
 * the local player's kills, play a second effect when the particle count first falls. Once
 * EffectEnabled is off, the effect entity is destroyed, which allows the next kill effect for that
 * victim. Dissolving runs apart from this and depends only on IsDead.
 */
using Pexa.Common.Base;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Character.TargetSelection.Components;
using Pexa.Common.ImpactEffects.Settings;
using Pexa.Common.KillEffect.Components;
using Pexa.Common.Score;

namespace Pexa.Client.KillEffects;

/// <summary>Part of a kill effect by the local player, until its particles begin to reach the hero.</summary>
public struct KillParticleReachedTargetComponent : IComponent
{
    /// <summary>
    /// The killer, at whose position the income effect is played.
    /// </summary>
    public Entity Target;

    /// <summary>Largest number of particles that the effect has had.</summary>
    public int Count;
}

static class KillEffects
{
    /// <summary>Requests an impact effect at a character.</summary>
    public static void AddEffect(
        World world,
        Entity target,
        in ImpactEffectActionPreset preset,
        in LocalTransform transform
    ) =>
        world.Create(
            preset.At(transform) with
            {
                Target = target,
                Start = world.Singleton<WorldContext>().CurrentTick,
            }
        );

    /// <summary>
    /// The component can be present but switched off, so both tests are needed. Has comes first, so
    /// that IsEnabled is asked only about characters that have it.
    /// </summary>
    public static bool IsOwn(World world, Entity character) =>
        world.Has<OwnedLocally>(character) && world.IsEnabled<OwnedLocally>(character);
}

/// <summary>Plays the effect of a kill: a burst over the victim, from which particles fly to the killer.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class KillEffectInstantiateSystem : SystemBase
{
    const int MaxIdle = 12;

    /// <summary>
    /// Created in the first update that has a template, because it needs the stage from a
    /// singleton.
    /// </summary>
    SceneObjectPool? _killEffectPool;
    Query _victims = null!;

    protected override void OnCreate()
    {
        Require<KillScoreSettings>();
        Require<KillEffectSingletonData>();
        Require<WorldContext>();
        Require<SceneStageLink>();
        Require(_victims = Query().All<HasKillEffect, HitmarkHolder, LocalTransform>(), nameof(HasKillEffect));
    }

    protected override void OnUpdate()
    {
        var settings = World.Singleton<KillEffectSingletonData>();
        // Without a template nothing is marked as done, so waiting victims are still handled if
        // one appears while their effect is enabled.
        if (settings.KillEffectObject is not { } template)
            return;
        if (_killEffectPool == null)
        {
            _killEffectPool = new SceneObjectPool(World.Singleton<SceneStageLink>().Stage);
            _killEffectPool.Register<KillEffectHelper>(template, MaxIdle);
        }
        // The loop creates entities and adds components, so it runs over a copy of the query's
        // result.
        using var victims = _victims.Copy();
        foreach (var victim in victims)
        {
            var effect = World.Get<HasKillEffect>(victim);
            // An existing effect entity means that this kill is already shown. Without this test a
            // new burst would start in every frame while EffectEnabled is set.
            if (!effect.EffectEnabled || World.Exists(effect.KillEffect))
                continue;
            var transform = World.Get<LocalTransform>(victim);
            var killer = World.Get<HitmarkHolder>(victim).Character;
            // The local variable is a copy, so the new entity is also written to the component
            // itself. The test above and KillEffectDestroySystem find it there.
            World.Get<HasKillEffect>(victim).KillEffect = effect.KillEffect = World.Create();
            CreateKillEffects(victim, killer, settings, effect.KillEffect, transform);

            var helper = _killEffectPool.Spawn<KillEffectHelper>(template);
            // Only the victim's position is used, raised by the offset; its rotation and scale
            // don't affect the burst.
            helper.Object.World = LocalTransform.At(
                transform.Position + new Vector3(0, settings.SpawnVerticalOffset, 0)
            );
            // An object from the pool may have played an earlier kill, so it has to start from the
            // beginning.
            helper.Restart();
            World.Add(effect.KillEffect, new KillEffectComponent(victim, killer, helper, 0));
            // Ties the particle object to the effect entity, so that KillEffectDestroySystem needs
            // to destroy only the entity.
            World.Add(effect.KillEffect, new ReleaseObjectComponent { SceneObjectRef = helper.Object });
        }
    }

    void CreateKillEffects(
        Entity victim,
        Entity killer,
        KillEffectSingletonData settings,
        Entity killEffect,
        in LocalTransform transform
    )
    {
        // The killer is tested first. If the local player is both killer and victim,
        // PlayerKillsEffect is chosen; if only the victim, PlayerDeathEffect; if neither,
        // OtherPlayerKillsEffect.
        var byPlayer = KillEffects.IsOwn(World, killer);
        KillEffects.AddEffect(
            World,
            victim,
            byPlayer ? settings.PlayerKillsEffect
                : KillEffects.IsOwn(World, victim) ? settings.PlayerDeathEffect
                : settings.OtherPlayerKillsEffect,
            transform
        );
        // Only kills by the local player get this component, so
        // AfterKillEffectForKillerOwnerSystem passes over those of others.
        if (byPlayer)
            World.Add(killEffect, new KillParticleReachedTargetComponent { Target = killer });
    }

    protected override void OnDestroy() => _killEffectPool?.Dispose();
}

/// <summary>Moves the target of the particles along with the killer.</summary>
[InGroup<PresentationGroup>]
[After<KillEffectInstantiateSystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class KillEffectMovementProcessingSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require<KillEffectSingletonData>();
        Require<KillEffectComponent>();
    }

    protected override void OnUpdate()
    {
        foreach (var row in Query<KillEffectComponent>())
        {
            var effect = row.Get<KillEffectComponent>();
            // If the killer has no transform any more, the particles keep their last target.
            if (!World.TryGet(effect.Target, out LocalTransform killer))
                continue;
            World.TryGet(effect.Target, out CombatTarget focus);
            // The killer's whole transform is applied to the height, so a hero of twice the scale
            // is hit twice as far above its origin.
            effect.KillEffectHelper.UpdateTargetPosition(killer.TransformPoint(new Vector3(0, focus.FocusOffset.Y, 0)));
        }
    }
}

/// <summary>Plays an effect at the local player's hero when the first particles of their kill arrive.</summary>
[InGroup<SimulationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class AfterKillEffectForKillerOwnerSystem : SystemBase
{
    Query _flying = null!;

    protected override void OnCreate()
    {
        Require<KillEffectSingletonData>();
        Require<WorldContext>();
        Require(
            _flying = World.Query<KillParticleReachedTargetComponent, KillEffectComponent>(),
            nameof(KillParticleReachedTargetComponent)
        );
    }

    protected override void OnUpdate()
    {
        // Removing the component below changes the query's result, hence the copy.
        using var kills = _flying.Copy();
        foreach (var kill in kills)
        {
            ref var reached = ref World.Get<KillParticleReachedTargetComponent>(kill);
            var count = World.Get<KillEffectComponent>(kill).KillEffectHelper.ParticleCount;
            // The count first grows while particles are emitted, and arrival shows as the first
            // fall below the peak. With counts 0, 8, 20, 20, 17 the peak rises to 20 and the
            // effect plays at 17. Equal counts must go on waiting, or it would play at 0, before
            // any particle exists.
            if (count >= reached.Count)
            {
                reached.Count = count;
                continue;
            }
            // Without a killer's transform no effect is played, but the component is still removed
            // below. The request is placed at the killer, while its Target is the kill entity.
            if (World.TryGet(reached.Target, out LocalTransform transform))
                KillEffects.AddEffect(
                    World,
                    kill,
                    World.Singleton<KillEffectSingletonData>().PlayerGotIncomeEffect,
                    transform
                );
            // Ends the watch, so that further falls of the count don't play the effect again.
            World.Remove<KillParticleReachedTargetComponent>(kill);
        }
    }
}

/// <summary>Destroys kill effects that were switched off, and removes their traces from the victims'
/// materials.</summary>
[InGroup<PresentationGroup>]
[After<KillEffectInstantiateSystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class KillEffectDestroySystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<TickRate>();
        Require<KillEffectSingletonData>();
        Require(World.Query<HasKillEffect, ActualSkinData>(), nameof(HasKillEffect));
    }

    protected override void OnUpdate()
    {
        // Destruction is only recorded during the loop and carried out after it, so the query
        // isn't changed while it is read.
        using var commands = World.NewCommands();
        foreach (var row in World.Query<HasKillEffect, ActualSkinData>())
        {
            ref readonly var effect = ref row.Get<HasKillEffect>();
            // After the entity is destroyed, the second test skips this victim, so the materials
            // are reset once for each effect.
            if (effect.EffectEnabled || !World.Exists(effect.KillEffect))
                continue;
            // The materials belong to the entities linked to the skin's grade entity, not to the
            // character itself.
            foreach (var part in World.TryBuffer<LinkedEntity>(row.Get<ActualSkinData>().GradeEntity))
            {
                if (World.Has<DissolveMaterialProperty>(part.Value))
                    World.Set(part.Value, new DissolveMaterialProperty());
                if (World.Has<DamageFlashMaterialProperty>(part.Value))
                    World.Set(part.Value, new DamageFlashMaterialProperty());
            }
            commands.Destroy(effect.KillEffect);
        }
        commands.Playback();
    }
}

/// <summary>Dissolves dead characters and hides their outline until they are alive again.</summary>
[InGroup<PresentationGroup>(First = true)]
[RunsIn(WorldKind.Presentation)]
public sealed class KillEffectMaterialPropertiesProcessingSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<NetworkTime>();
        Require<TickRate>();
        Require<KillEffectSingletonData>();
    }

    protected override void OnUpdate()
    {
        var now = World.Singleton<NetworkTime>().ServerTick;
        // Without a valid server tick the time since a death can't be measured, so the materials
        // stay as they are.
        if (!now.IsValid)
            return;
        var step = World.Singleton<TickRate>().Step;
        var curve = World.Singleton<KillEffectSingletonData>().DissolveCurve;
        foreach (var row in World.Query<IsDead, ActualSkinData>())
        {
            var death = row.Get<IsDead>().DeathTime;
            // Ticks since the death times Step give the curve's input. With a Step of 1/60 and the
            // curve from MatchPresentation, the value is 0 up to tick 21 and 1 from tick 66. An
            // invalid DeathTime means alive and gives 0, which undoes the dissolve.
            var value = death.IsValid ? curve.Evaluate(now.TicksSince(death) * step) : 0;
            foreach (var part in World.TryBuffer<LinkedEntity>(row.Get<ActualSkinData>().GradeEntity))
            {
                // A part that can't dissolve keeps its outline unchanged too.
                if (!World.Has<DissolveMaterialProperty>(part.Value))
                    continue;
                World.Get<DissolveMaterialProperty>(part.Value).Value = value;
                // The outline is on only at exactly 0, so it vanishes as soon as the dissolve
                // begins.
                if (World.Has<EnableOutlineProperty>(part.Value))
                    World.Get<EnableOutlineProperty>(part.Value).Value = value == 0 ? 1 : 0;
            }
        }
    }
}
