using Engine.Maths;
using Engine.UI;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Utils.Extensions;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Behaviour on the image that shows from which side the local hero was hit.</summary>
public sealed class HitSide : SceneBehaviour;

/// <summary>Shows from which side the local hero has just been hit, also by somebody outside the picture: an arc around
/// the middle of the picture lies there, and fades.</summary>
[InGroup<PresentationGroup>(Last = true)]
[RunsIn(WorldKind.Client)]
public sealed class HitSideSystem : HudFeed<HitSide>
{
    const float Seconds = 0.8f;

    Image _arc = null!;

    protected override void OnConnected()
    {
        _arc = Receiver.Object.Get<Image>()!;
        _arc.Enabled = false;
        Require<WorldContext>();
        Require<CamerasListRef>();
    }

    protected override void OnUpdate()
    {
        var hero = World.Query<HitmarkHolder, OwnedLocally>().First;
        var striker = StrikerOf(World, hero, out var age);
        _arc.Enabled = !striker.IsNull;
        if (striker.IsNull)
            return;
        var way = World.Get<LocalTransform>(striker).Position - World.Get<LocalTransform>(hero).Position;
        var view = World.Singleton<CamerasListRef>().CamerasList.Brain.OutputCamera.Forward;
        _arc.Color = _arc.Color with { A = 1 - age * age };
        _arc.Rect.Rotation = new Vector3(
            0,
            0,
            -MathHelper.SignedAngle(view.Horizontal(), way.Horizontal(), Vector3.UnitY)
        );
    }

    /// <summary>Returns who has just hit a hero, or null. <paramref name="age"/> grows from 0 to 1 until they are
    /// forgotten.</summary>
    public static Entity StrikerOf(World world, Entity hero, out float age)
    {
        age = 0;
        if (!world.TryGet(hero, out HitmarkHolder mark) || !mark.HitTick.IsValid)
            return Entity.Null;
        ref readonly var context = ref world.Singleton<WorldContext>();
        age = context.CurrentTick.TicksSince(mark.HitTick) / (Seconds * context.SimulationTickRate);
        // Whoever falls into a trap is credited to the last attacker, but was not hit again.
        return
            age is >= 0 and < 1
            && world.Get<HitReactionComponent>(hero).ActualSource == mark.Character
            && world.Has<LocalTransform>(mark.Character)
            ? mark.Character
            : Entity.Null;
    }
}
