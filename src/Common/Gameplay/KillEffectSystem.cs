namespace Pexa.Common.KillEffect.Systems;

/// <summary>Enables a victim's kill effect when another character caused the death, and disables it once it has been
/// shown and the victim has respawned.</summary>
[InGroup<PredictedFixedStepGroup>]
[After<AfterLocoStateMachineCommandBufferSystem>]
public sealed class KillEffectSystem : SystemBase
{
    Query _victims = null!;

    protected override void OnCreate()
    {
        Require<KillEffectMaxLifeTimeDuration>();
        Require<KillScoreSettings>();
        Require<TickRate>();
        Require<NetworkTime>();
        Require(_victims = Query().All<HasKillEffect, IsDead>().Simulated(), nameof(HasKillEffect));
    }

    protected override void OnUpdate()
    {
        var now = World.Singleton<NetworkTime>().ServerTick;
        var tickRate = World.Singleton<TickRate>().SimulationTickRate;
        var lifetime = TimeExtensions.TicksByRate(World.Singleton<KillEffectMaxLifeTimeDuration>().Value, tickRate);
        var settings = World.Singleton<KillScoreSettings>();
        foreach (var row in _victims)
        {
            ref var effect = ref row.Get<HasKillEffect>();
            var death = row.Get<IsDead>().DeathTime;
            if (!effect.EffectEnabled && death.IsValid && row.Has<HitmarkHolder>())
            {
                ref var hit = ref row.Get<HitmarkHolder>();
                if (
                    hit.HitTick.IsValid
                    && !ScoreExtension.IsSuicide(settings, hit.HitTick, death, tickRate)
                    && World.Exists(hit.Character)
                )
                    effect.KillEffectEnableTick = now;
            }
            if (effect.EffectEnabled && !death.IsValid && now.IsNewerThan(effect.KillEffectEnableTick.Add(lifetime)))
                effect.KillEffectEnableTick = default;
        }
    }
}
