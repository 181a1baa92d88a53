using Pexa.Common.Enums;
using Pexa.Common.GameRule.Components;
using Pexa.Common.ImpactEffects.Systems;

namespace Pexa.Client.ImpactEffects;

/// <summary>Plays a puff on each hero that appears at the start of play. All heroes are created anew at their spawn
/// points then, and the puff hides that.</summary>
[InGroup<PresentationGroup>]
[Before<ImpactEffectPresentationSystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class StartPuffSystem : SystemBase
{
    /// <summary>Seconds after the countdown within which new heroes get a puff. Over a network they appear a little
    /// late.</summary>
    const double Latest = 1;

    readonly HashSet<Entity> _known = new(24);
    double _lastCountdown = double.NegativeInfinity;

    protected override void OnCreate()
    {
        Require<NetworkTime>();
        Require<GameFlowData>();
        Require<GameRuleComponent>();
    }

    protected override void OnUpdate()
    {
        if (World.Singleton<GameFlowData>().CurrentState == GameFlowState.Ready)
        {
            _lastCountdown = Elapsed;
            _known.Clear();
            foreach (var hero in Query<CharacterTag>())
                _known.Add(hero.Entity);
        }
        else if (Elapsed - _lastCountdown < Latest)
            PuffOnNewHeroes();
    }

    void PuffOnNewHeroes()
    {
        var effect = World.Singleton<GameRuleComponent>().StartEffect;
        var now = World.Singleton<NetworkTime>().ServerTick;
        using var commands = World.NewCommands();
        foreach (var hero in World.Query<CharacterTag, LocalTransform>())
            if (_known.Add(hero.Entity) && !effect.PresetId.IsEmpty)
                ImpactEffectSystem.CreateImpactEffect(
                    commands,
                    effect.At(hero.Get<LocalTransform>()) with
                    {
                        Target = hero.Entity,
                        Start = now,
                    }
                );
        commands.Playback();
    }
}
