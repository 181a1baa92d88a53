using System.Numerics;
using Engine.Entities;
using Engine.Maths;
using Engine.Transforms;

namespace Engine.Netcode;

/// <summary>Hides the corrections that a replay makes. The simulation is corrected at once, but the picture keeps the
/// difference and lets it fade.</summary>
sealed class Corrections(World world, Protocol protocol)
{
    /// <summary>Seconds in which a difference shrinks to about a third. Alone, players soon see where they really are.
    /// Near rivals, where most differences arise, half a metre fades more slowly than anybody runs.</summary>
    const double FadeTime = 0.05,
        FadeTimeAmongRivals = 0.12;

    /// <summary>Rivals within this distance in metres count as near.</summary>
    const float RivalDistance = 2.5f;

    /// <summary>Differences below this length in metres can't be seen.</summary>
    const float UnnoticeableDistance = 0.01f;

    /// <summary>An object that was corrected by more than this many metres was teleported, and isn't shown in
    /// between.</summary>
    const float TeleportDistance = 2;

    readonly Query drawn = world.Query<Interpolation, LocalTransform>();
    readonly Query players = world.Query().All<Predicted, LocalTransform>().All(protocol.Command.Component);
    readonly List<(Entity Entity, RigidTransform Transform)> shown = new(64);

    /// <summary>Remembers what is shown. Called before the world goes back to a snapshot.</summary>
    public void Remember()
    {
        shown.Clear();
        foreach (var row in drawn)
            shown.Add((row.Entity, row.Get<LocalTransform>().Rigid));
    }

    /// <summary>Measures the differences. Called when the replay has reached the same tick again.</summary>
    public void Measure()
    {
        foreach (var (entity, before) in shown)
        {
            if (!world.Has<Interpolation>(entity) || !world.TryGet(entity, out LocalTransform now))
                continue;

            ref var blend = ref world.Get<Interpolation>(entity);
            var offset = before.pos - now.Position;
            var turnOffset = before.rot * Quaternion.Inverse(now.Rotation);
            blend.InterpolationFromTransform.pos -= offset;
            blend.InterpolationFromTransform.rot =
                Quaternion.Inverse(turnOffset) * blend.InterpolationFromTransform.rot;

            var lastCorrection = blend.Correction ?? RigidTransform.Identity;
            var isNear = (lastCorrection.pos + offset).Length() <= TeleportDistance;
            blend.Correction = isNear
                ? new RigidTransform(Quaternion.Normalize(lastCorrection.rot * turnOffset), lastCorrection.pos + offset)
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
            if (correction is not { } lastCorrection)
                continue;
            var isSeen = lastCorrection.pos.LengthSquared() > UnnoticeableDistance * UnnoticeableDistance;
            var remaining = isSeen && IsAmongRivals(row.Entity) ? shareAmongRivals : usualShare;
            correction = new RigidTransform(
                Rotations.Slerp(Quaternion.Identity, lastCorrection.rot, remaining),
                lastCorrection.pos * remaining
            );
        }
    }

    bool IsAmongRivals(Entity entity)
    {
        if (!world.HasType(entity, protocol.Command.Component))
            return false;

        var position = world.Get<LocalTransform>(entity).Position;
        foreach (var row in players)
            if (row.Entity != entity && Vector3.Distance(row.Get<LocalTransform>().Position, position) < RivalDistance)
                return true;
        return false;
    }
}
