using Engine.Scenes.Authored;

namespace Pexa.Common.Combat.Authoring;

/// <summary>Adds an invisible box, standing at the object's position, that attacks and shots can hit. The object's
/// state machine is told about the hit and who dealt it.</summary>
sealed class HitBoxTrait : SceneTrait<Vector3>
{
    static readonly CollisionFilter Filter = new(
        EngineConstants.Physics.HitBox,
        EngineConstants.Physics.AttackCollider
    );

    protected override void Build(AuthoredObject target, Vector3 size)
    {
        if (!(size.X > 0 && size.Y > 0 && size.Z > 0))
            throw new ContentException("'hitBox' is written as [width, height, depth], all above 0.");

        // Attacks check the body that they touch, so the shape has to be part of the object's own body.
        var style = target.Style;
        target.Style.Solid = true;
        target.Style.Surface = ItemLayers.Trigger;
        var box = new BoxGeometry(new Vector3(0, size.Y / 2, 0), size);
        target.AddShape(Collider.Box(box, Filter, ItemLayers.Trigger), null, RigidTransform.Identity);
        target.Style = style;

        target.Add(new HitBox { Type = HitBoxType.Body });
        target.AddBuffer<ColliderKeyEntityPair>();
        AddHitMarks(target);
    }

    public static void AddHitMarks(AuthoredObject target)
    {
        target.Add(new HitReactionComponent());
        target.Add(new HitmarkHolder());
        target.Add(new HitmarkHolderBaked());
        target.Add(new HitmarkSource());
        target.Add(new HitmarkSourceBaked { AutoSendHitmark = 1 });
    }
}
