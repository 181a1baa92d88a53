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

    /// <summary>Metres a second.</summary>
    const float FastestHero = 12;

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
        var sinceCountdown = Elapsed - _lastCountdown;
        if (sinceCountdown > Latest)
            _waiting.Clear();
        if (isCountdown)
            _lastCountdown = Elapsed;
        else if (sinceCountdown > Latest)
            return;

        using var commands = World.NewCommands();
        foreach (var row in World.Query<CharacterTag, Identity, LocalTransform>())
        {
            var player = row.Get<Identity>().ID;
            var position = row.Get<LocalTransform>().Position;
            var wasThere = _waiting.TryGetValue(player, out var last);
            // Whoever has run off is put back in the last tick of the countdown, just before the new hero is created.
            var mayHaveMoved = wasThere && isCountdown == (last.Hero == row.Entity);
            if (isCountdown)
                _waiting[player] = (row.Entity, position);
            else if (mayHaveMoved)
                _waiting.Remove(player);
            var unnoticeable = Math.Max(UnnoticeableDistance, isCountdown ? FastestHero * sinceCountdown : 0);
            if (!mayHaveMoved || Vector3.Distance(last.Position, position) < unnoticeable)
                continue;
            Puff(commands, last.Position);
            Puff(commands, position);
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
