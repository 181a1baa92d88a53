using Engine.Character;
using Pexa.Utils;

namespace Pexa.Common.Gameplay.Character.Checkers;

/// <summary>Systems that probe the level as soon as the tick's collision world is ready.</summary>
[InGroup<AfterPhysicsGroup>]
[Before<CharacterUpdateGroup>]
public sealed class CheckerSystemsGroup : SystemGroup;

/// <summary>Probes the level around each character before the character moves. Each checker can use the findings of the
/// ones before it.</summary>
[InGroup<CheckerSystemsGroup>]
public sealed class CheckerSystem : SystemBase
{
    Query _characters = null!;

    protected override void OnCreate()
    {
        _characters = Query().All(CheckerAspect.Types).All<Simulate>();
        Require<WorldContext>();
        Require<CheckersPresets>();
    }

    protected override void OnUpdate()
    {
        ref readonly var world = ref World.Singleton<WorldContext>();
        ref readonly var presets = ref World.Singleton<CheckersPresets>();
        foreach (var row in _characters)
        {
            var character = new CheckerAspect(row);
            if (MathU.IsNaN(character.Transform.Position))
                continue;
            DistanceToGroundChecker.Tick(character, world.PhysicsWorld, presets.DistanceToGroundPreset);
            LandPrediction.Tick(character, world, presets.LandPredictPreset);
            WallChecker.Tick(character);
            PullUpChecker.Tick(character, world.PhysicsWorld, presets.PullUpCheckingPreset);
            WallRunChecker.Tick(character, world, presets.WallRunCheckingPreset);
        }
    }
}
