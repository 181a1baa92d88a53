using Pexa.Common.Character;
using Pexa.Common.Enums;
using Pexa.Common.ImpactEffects;

namespace Pexa.Client.ImpactEffects;

/// <summary>Lets the player's own hero pop up with a puff and a shout when it comes back from a fall. Once the round is
/// over, a happy shout would follow on bad news.</summary>
[InGroup<PresentationGroup>]
[Before<ImpactEffectPresentationSystem>]
[RunsIn(WorldKind.Presentation)]
public sealed class ReturnEffectSystem : SystemBase
{
    static readonly Hash128 Effect = Hash128.Of("Return");

    Query _own = null!;
    Entity _fallen;

    protected override void OnCreate()
    {
        Require<NetworkTime>();
        Require(_own = Query().All<OwnedLocally, CharacterTag, IsDead, LocalTransform>(), "the player's hero");
    }

    protected override void OnUpdate()
    {
        var hero = _own.First;
        if (World.Get<IsDead>(hero).IsConfirmedDead())
            _fallen = hero;
        else if (hero == _fallen)
        {
            _fallen = default;
            if (World.TrySingleton(out GameFlowData flow) && flow.CurrentState != GameFlowState.Play)
                return;
            World.Create(
                new ImpactEffectCreateRequest
                {
                    Target = hero,
                    AssociatedWithEntity = hero,
                    Start = World.Singleton<NetworkTime>().ServerTick,
                    EffectPresetId = Effect,
                    Position = World.Get<LocalTransform>(hero).Position,
                    SpawnEffectsAsChild = true,
                }
            );
        }
    }
}
