using Pexa.Common.Enums;
using Pexa.Common.GameRule.Components;
using Pexa.Common.ImpactEffects.Systems;

namespace Pexa.Client.ImpactEffects;

/// <summary>Plays a puff on each hero at the start of play. All heroes are created anew at their spawn points then,
/// which takes a few frames, and the puff hides that.</summary>
[InGroup<PresentationGroup>]
[Before<ImpactEffectPresentationSystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class StartPuffSystem : SystemBase
{
    /// <summary>Seconds after the countdown within which new heroes get a puff. Over a network they appear a little
    /// late.</summary>
    const double Latest = 1;

    /// <summary>Metres. A hero who appears this near to a puff needs no other.</summary>
    const float PuffRadius = 1;

    readonly HashSet<Entity> _known = new(24);

    /// <summary>Where heroes stood at the end of the countdown, and where others have appeared since.</summary>
    readonly List<Vector3> _positions = new(24);
    double _lastCountdown = double.NegativeInfinity;
    bool _hasStarted;

    protected override void OnCreate()
    {
        Require<NetworkTime>();
        Require<GameFlowData>();
        Require<GameRuleComponent>();
    }

    protected override void OnUpdate()
    {
        if (World.Singleton<GameFlowData>().CurrentState == GameFlowState.Ready)
            RememberHeroes();
        else if (Elapsed - _lastCountdown < Latest)
        {
            using var commands = World.NewCommands();
            if (!_hasStarted)
                foreach (var position in _positions)
                    Puff(commands, position);
            _hasStarted = true;
            PuffOnNewHeroes(commands);
            commands.Playback();
        }
    }

    void RememberHeroes()
    {
        _lastCountdown = Elapsed;
        _hasStarted = false;
        _known.Clear();
        _positions.Clear();
        foreach (var hero in World.Query<CharacterTag, LocalTransform>())
        {
            _known.Add(hero.Entity);
            _positions.Add(hero.Get<LocalTransform>().Position);
        }
    }

    void PuffOnNewHeroes(CommandBuffer commands)
    {
        foreach (var hero in World.Query<CharacterTag, LocalTransform>())
        {
            var position = hero.Get<LocalTransform>().Position;
            if (!_known.Add(hero.Entity) || _positions.Exists(other => Vector3.Distance(other, position) < PuffRadius))
                continue;
            _positions.Add(position);
            Puff(commands, position);
        }
    }

    void Puff(CommandBuffer commands, Vector3 position)
    {
        var effect = World.Singleton<GameRuleComponent>().StartEffect;
        if (effect.PresetId.IsEmpty)
            return;
        ImpactEffectSystem.CreateImpactEffect(
            commands,
            effect.At(LocalTransform.At(position)) with
            {
                Start = World.Singleton<NetworkTime>().ServerTick,
            }
        );
    }
}
