using Pexa.Common.GameRule.Components;
using Pexa.Common.ImpactEffects;

namespace Pexa.Client.ImpactEffects;

/// <summary>Plays an effect, once, at each player who has reached the goal of the round. The own hero cheers.</summary>
[InGroup<SimulationGroup>(Last = true)]
[RunsIn(WorldKind.Presentation)]
public sealed class CharacterPassedImpactEffectCreateSystem : SystemBase
{
    protected override void OnCreate()
    {
        Require<WorldContext>();
        Require<GameRuleComponent>();
    }

    protected override void OnUpdate()
    {
        var effect = World.Singleton<GameRuleComponent>().PlayerPassedEffect.PresetId;
        using var commands = World.NewCommands();
        foreach (var row in World.Query<CharacterLink, PassedTag>())
        {
            ref var passed = ref row.Get<PassedTag>();
            passed.EffectShowed &= passed.IsPassed;
            var character = row.Get<CharacterLink>().CharacterEntity;
            if (!passed.IsPassed || passed.EffectShowed || !World.TryGet(character, out LocalTransform transform))
                continue;
            passed.EffectShowed = true;
            if (World.IsEnabled<OwnedLocally>(character))
                World.CryOut(World.Get<Skin>(character), "voice/cheer", delay: 0.6f);
            if (effect.IsEmpty)
                continue;
            commands.Create(
                new ImpactEffectCreateRequest
                {
                    Target = character,
                    Start = World.Singleton<WorldContext>().CurrentTick,
                    EffectPresetId = effect,
                    Position = transform.Position,
                    Rotation = Quaternion.Identity,
                }
            );
        }
        commands.Playback();
    }
}
