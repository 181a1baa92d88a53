using Engine.Maths;
using Engine.UI;
using Pexa.Client.Character;
using Pexa.Client.ImpactEffects;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Enums;
using Pexa.Utils.Extensions;

namespace Pexa.Client.UI.BattleUI;

/// <summary>Behaviour on the image that shows from which side the local hero was hit.</summary>
public sealed class HitSide : SceneBehaviour;

/// <summary>Shows from which side the local hero has just been hit, also by somebody outside the picture: an arc around
/// the middle of the picture lies there, and fades. It flashes there while somebody outside the picture winds up a great
/// blow.</summary>
[InGroup<PresentationGroup>(Last = true)]
[RunsIn(WorldKind.Client)]
public sealed class HitSideSystem : HudFeed<HitSide>
{
    const float Seconds = 0.8f;

    /// <summary>Metres from which a great blow can still arrive.</summary>
    const float ThreatDistance = 5;

    /// <summary>Cosine of the angle within which whoever winds up a blow means the hero.</summary>
    const float Towards = 0.5f;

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
        var camera = World.Singleton<CamerasListRef>().CamerasList.Brain.OutputCamera;
        var foe = StrikerOf(World, hero, out var age);
        if (foe.IsNull)
        {
            foe = UnseenThreatTo(hero, camera);
            age = (float)(Elapsed * SetOutlineSystem.Pulses % 1);
        }
        _arc.Enabled = !foe.IsNull;
        if (foe.IsNull)
            return;
        var way = World.Get<LocalTransform>(foe).Position - World.Get<LocalTransform>(hero).Position;
        _arc.Color = _arc.Color with { A = 1 - age * age };
        _arc.Rect.Rotation = new Vector3(
            0,
            0,
            -MathHelper.SignedAngle(camera.Forward.Horizontal(), way.Horizontal(), Vector3.UnitY)
        );
    }

    Entity UnseenThreatTo(Entity hero, Engine.Rendering.Camera camera)
    {
        if (!World.TryGet(hero, out Health health) || health.IsDead || !World.TrySingleton(out Traces traces))
            return Entity.Null;
        var position = World.Get<LocalTransform>(hero).Position;
        var screen = Receiver.Stage.Picture.Screen;
        foreach (var row in World.Query<CharacterTag, LocalTransform>())
        {
            ref readonly var foe = ref row.Get<LocalTransform>();
            var way = position - foe.Position;
            if (
                row.Entity == hero
                || way.Length() > ThreatDistance
                || Vector3.Dot(foe.Forward, way.NormalizeOrZero()) < Towards
                || traces.WarningOf(World, row.Entity) == null
            )
                continue;
            var seen = camera.Project(foe.Position + Vector3.UnitY, screen.X / screen.Y);
            if (seen is not { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 })
                return row.Entity;
        }
        return Entity.Null;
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
