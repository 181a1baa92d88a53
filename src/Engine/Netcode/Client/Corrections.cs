using System.Numerics;
using Engine.Entities;
using Engine.Maths;
using Engine.Transforms;

namespace Engine.Netcode;

/// <summary>Hides what a replay moves. The simulation is put right at once; the picture keeps the difference and lets it fade.</summary>
sealed class Corrections(World world, Protocol protocol)
{
    /// <summary>Seconds in which a difference shrinks to about a third. Who runs free sees where they are soon; among rivals, where most
    /// differences arise, half a metre slides away more slowly than anybody runs.</summary>
    const double FadeTime = 0.05,
        FadeTimeAmongRivals = 0.12;

    /// <summary>Metres within which a rival is close.</summary>
    const float Close = 2.5f;

    /// <summary>Metres that are not worth a closer look.</summary>
    const float Unseen = 0.01f;

    /// <summary>Metres. What moved farther was put there, and is not to be seen on the way.</summary>
    const float Jump = 2;

    readonly Query drawn = world.Query<Interpolation, LocalTransform>();
    readonly Query players = world.Query().All<Predicted, LocalTransform>().All(protocol.Command.Component);
    readonly List<(Entity Entity, RigidTransform Place)> shown = new(64);

    /// <summary>Before the world goes back.</summary>
    public void Remember()
    {
        shown.Clear();
        foreach (var row in drawn)
            shown.Add((row.Entity, row.Get<LocalTransform>().Rigid));
    }

    /// <summary>When the replay is at the same tick again.</summary>
    public void Measure()
    {
        foreach (var (entity, before) in shown)
        {
            if (!world.Has<Interpolation>(entity) || !world.TryGet(entity, out LocalTransform now))
                continue;

            ref var blend = ref world.Get<Interpolation>(entity);
            var back = before.pos - now.Position;
            var turnBack = before.rot * Quaternion.Inverse(now.Rotation);
            blend.InterpolationFromTransform.pos -= back;
            blend.InterpolationFromTransform.rot = Quaternion.Inverse(turnBack) * blend.InterpolationFromTransform.rot;

            var kept = blend.Correction ?? RigidTransform.Identity;
            var isNear = (kept.pos + back).Length() <= Jump;
            blend.Correction = isNear
                ? new RigidTransform(Quaternion.Normalize(kept.rot * turnBack), kept.pos + back)
                : null;
        }
    }

    public void Fade(float seconds)
    {
        var usualShare = (float)Math.Exp(-seconds / FadeTime);
        var shareAmongRivals = (float)Math.Exp(-seconds / FadeTimeAmongRivals);
        foreach (var row in drawn)
        {
            ref var correction = ref row.Get<Interpolation>().Correction;
            if (correction is not { } kept)
                continue;
            var isSeen = kept.pos.LengthSquared() > Unseen * Unseen;
            var left = isSeen && IsAmongRivals(row.Entity) ? shareAmongRivals : usualShare;
            correction = new RigidTransform(Rotations.Slerp(Quaternion.Identity, kept.rot, left), kept.pos * left);
        }
    }

    bool IsAmongRivals(Entity entity)
    {
        if (!world.HasType(entity, protocol.Command.Component))
            return false;

        var position = world.Get<LocalTransform>(entity).Position;
        foreach (var row in players)
            if (row.Entity != entity && Vector3.Distance(row.Get<LocalTransform>().Position, position) < Close)
                return true;
        return false;
    }
}
