using Engine.Animation;
using Engine.Entities;
using Pexa.Client.Quality;
using Pexa.Common.Character;

namespace Pexa.Client.Cloth;

/// <summary>Lets hair, capes and tails of bodies swing as finely as the player wants: not at all, or so many steps a
/// second.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class ClothUpdateSystem : SystemBase
{
    Query characters = null!;

    protected override void OnCreate()
    {
        Require<PresetSingleton>();
        Require(characters = Query().All<ActualSkinData, Health>(), "a character");
    }

    protected override void OnUpdate()
    {
        var settings = World.Singleton<PresetSingleton>().ClothSettings;
        foreach (var row in characters)
        {
            var body = row.Get<ActualSkinData>().GradeEntity;
            if (!World.Has<Swinging>(body)) continue;
            World.SetEnabled<Swinging>(body, settings.EnableCloth);
            World.Get<Swinging>(body) = new Swinging { Frequency = settings.ClothFrequency, MostSteps = settings.ClothMaxSimulationPerFrame };
        }
    }
}
