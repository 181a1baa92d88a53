using Pexa.Common.Enums;
using Pexa.Common.GameRule.Components;
using Pexa.Common.ImpactEffects.Systems;
using Pexa.Common.Requests;

namespace Pexa.Client.ImpactEffects;

/// <summary>Plays a puff where a hero disappears at the start of play, and where they return. All heroes are created anew
/// then. Most stay where they are, so only those who were moved get a puff.</summary>
[InGroup<PresentationGroup>]
[Before<ImpactEffectPresentationSystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class StartPuffSystem : SystemBase
{
    /// <summary>Seconds after the countdown within which new heroes may get a puff. Over a network they appear a little
    /// late.</summary>
    const double Latest = 1;

    /// <summary>Metres. Over a network, a running hero gets this far while the new one is on its way.</summary>
    const float UnnoticeableDistance = 2;

    /// <summary>The heroes of the countdown by the number of their player, and where they stood at its end.</summary>
    readonly Dictionary<ushort, (Entity Hero, Vector3 Position)> _waiting = new(24);
    double _lastCountdown = double.NegativeInfinity;

    protected override void OnCreate()
    {
        Require<NetworkTime>();
        Require<GameFlowData>();
        Require<GameRuleComponent>();
    }

    protected override void OnUpdate()
    {
        var isCountdown = World.Singleton<GameFlowData>().CurrentState == GameFlowState.Ready;
        if (isCountdown)
        {
            _lastCountdown = Elapsed;
            _waiting.Clear();
        }
        if (Elapsed - _lastCountdown > Latest)
            return;

        using var commands = World.NewCommands();
        foreach (var row in World.Query<CharacterTag, Identity, LocalTransform>())
        {
            var player = row.Get<Identity>().ID;
            var position = row.Get<LocalTransform>().Position;
            if (isCountdown)
                _waiting[player] = (row.Entity, position);
            else if (_waiting.TryGetValue(player, out var last) && last.Hero != row.Entity)
            {
                _waiting.Remove(player);
                if (Vector3.Distance(last.Position, position) < UnnoticeableDistance)
                    continue;
                Puff(commands, last.Position);
                Puff(commands, position);
            }
        }
        commands.Playback();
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
