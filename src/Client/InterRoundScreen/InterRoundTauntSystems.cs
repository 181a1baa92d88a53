using Engine.Animation;
using Pexa.Common.Animation;
using Pexa.Common.Character.Taunts;
using Pexa.Common.InterRoundScene;

namespace Pexa.Client.InterRoundScreen;

/// <summary>Singleton that mutes the sounds of taunts while it exists.</summary>
public struct MuteTauntSound : IComponent;

/// <summary>Mutes taunts between two rounds, because all heroes on the stage taunt at once.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class MuteTauntSoundInInterRoundScene : SystemBase
{
    protected override void OnUpdate()
    {
        var mutes = Query<MuteTauntSound>();
        if (Query<CloneForInterRoundScene>().IsEmpty)
            mutes.DestroyAll();
        else if (mutes.IsEmpty)
            World.Create(new MuteTauntSound());
    }
}

/// <summary>Repeats looped taunts on the stage, where no character state machine does it.</summary>
[InGroup<MainAnimationGroup>]
[After<MainAnimatorSystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class ProcessTauntInInterRoundSceneSystem : SystemBase
{
    static readonly uint TauntState = AnimatorHash.Of("Taunt_General");

    Query _heroes = null!;

    protected override void OnCreate()
    {
        Require<NetworkTime>();
        Require<TickRate>();
        Require<TauntClipsData>();
        Require<CloneForInterRoundScene>();
        _heroes = Query().All<StageHeroTag, ActualSkinData, CharacterTauntData, SetAnimationParameter>();
    }

    protected override void OnUpdate()
    {
        foreach (var row in _heroes)
            TauntExtensions.ProcessTaunt(
                World,
                row.Get<ActualSkinData>(),
                ref row.Get<CharacterTauntData>(),
                row.Buffer<SetAnimationParameter>(),
                World.Singleton<NetworkTime>().ServerTick,
                World.Singleton<TickRate>().SimulationTickRate,
                World.Singleton<TauntClipsData>(),
                TauntState,
                inGameMenu: true
            );
    }
}
