/*
 * Tasks that steer a bot on the ground plane, and conditions that tell whether it is stuck.
 * MoveToBase holds the common loop: check the target, compare the distance, ask GetMovement for an
 * offset and write it as a stick direction. Its subclasses supply only the target's position, the
 * checks and the offset. ReturnToNavMesh and Stray write their own movement at medium priority,
 * whereas MoveToBase uses low. Steering turns world offsets into stick directions and is used by
 * other bot tasks too.
 */
using Engine.Navigation;
using Engine.Trees;
using Pexa.Utils;
using TaskStatus = Engine.Trees.TaskStatus;

namespace Pexa.Server.Bot.Tasks;

/// <summary>Steers towards a point or a character.</summary>
public abstract class MoveToBase : ActionBase
{
    /// <summary>Compared with the square of the distance.</summary>
    public float HowCloseToCome;

    protected abstract Vector3 GetOtherPosition();

    protected virtual bool CheckOtherEntity() => true;

    /// <summary>
    /// Gives an offset of any length, which the caller normalises. Returning false stops the bot
    /// and fails the task.
    /// </summary>
    protected virtual bool GetMovement(Vector3 ours, Vector3 other, out Vector2 movement)
    {
        movement = new Vector2(other.X - ours.X, other.Z - ours.Z);
        return true;
    }

    protected override TaskStatus DoTaskUpdate()
    {
        if (!TryGetOurPosition(out var ours) || !CheckOtherEntity())
            return TaskStatus.Failure;
        var other = GetOtherPosition();
        // Height counts here although steering ignores it. With HowCloseToCome at 4, the bot has
        // to come nearer than 2: a target 3 above it gives 9, so the task goes on running.
        if (Vector3.DistanceSquared(ours, other) < HowCloseToCome)
            return TaskStatus.Success;
        var isMoving = GetMovement(ours, other, out var movement);
        // A zero direction is written even on failure, so that the bot stops instead of following
        // an earlier input.
        Move(isMoving ? Steering.Direction(movement) : Vector2.Zero, LowInputPriority);
        return isMoving ? TaskStatus.Running : TaskStatus.Failure;
    }
}

/// <summary>Moves straight towards a character.</summary>
public class MoveToEntity : MoveToBase
{
    public SharedEntity target = new();

    /// <summary>
    /// The target must be a character; a position in AllPositions alone isn't enough.
    /// </summary>
    protected sealed override bool CheckOtherEntity() => Btm.CharacterPositions.ContainsKey(target.Value);

    protected sealed override Vector3 GetOtherPosition() => Btm.AllPositions[target.Value];

    /// <summary>
    /// Checks AllPositions before the base method runs, because GetOtherPosition indexes it without
    /// a fallback. Being sealed, it keeps this guard for subclasses, which can change only the
    /// movement.
    /// </summary>
    protected sealed override TaskStatus DoTaskUpdate() =>
        Btm.Exists(target.Value) && Btm.AllPositions.ContainsKey(target.Value)
            ? base.DoTaskUpdate()
            : TaskStatus.Failure;
}

/// <summary>Moves to a character over the navigation mesh.</summary>
public sealed class NavigateToEntity : MoveToEntity
{
    readonly NavPath _path = new();

    /// <summary>
    /// The path is searched anew on each update, as both ends may move, and _path is reused for the
    /// result. The bot heads for the second corner; with fewer than two there is nothing to head
    /// for, and the task fails. Arrival is still judged by the distance to the character.
    /// </summary>
    protected override bool GetMovement(Vector3 ours, Vector3 other, out Vector2 movement)
    {
        movement = Vector2.Zero;
        if (
            MathU.IsNaN(ours)
            || MathU.IsNaN(other)
            || !Btm.Ground.FindPath(ours, other, _path)
            || _path.Corners.Length < 2
        )
            return false;
        return base.GetMovement(ours, _path.Corners[1], out movement);
    }
}

/// <summary>Moves straight towards a point of the level.</summary>
public sealed class MoveToPoint : MoveToBase
{
    public Vector3 target;

    protected override Vector3 GetOtherPosition() => target;
}

/// <summary>Moves back to the navigation mesh.</summary>
public sealed class ReturnToNavMesh : ActionBase
{
    /// <summary>Seconds after which the task fails; 0 means never.</summary>
    public float GiveUpAfter;

    float _start;

    protected override void OnStart() => _start = Btm.Time;

    protected override TaskStatus DoTaskUpdate()
    {
        // Checked before anything else, so a bot that gets back only after the time limit still
        // fails.
        if (GiveUpAfter > 0 && Btm.Time - _start > GiveUpAfter)
            return TaskStatus.Failure;
        if (
            !TryGetOurPosition(out var ours)
            || !Btm.Ground.Sample(ours, PathfindingConstants.NavMeshSampleReturnToNavMeshDistance, out var ground)
        )
            return TaskStatus.Failure;
        // This constant is compared with a squared distance, here and in the two conditions below.
        if (Vector3.DistanceSquared(ground, ours) < PathfindingConstants.OnNavMesh)
            return TaskStatus.Success;
        Move(Steering.Direction(ours, ground), MediumInputPriority);
        return TaskStatus.Running;
    }
}

/// <summary>Runs in a random direction for a while, to get off whatever the bot has been thrown onto.</summary>
public sealed class Stray : ActionBase
{
    public float Seconds = 0.5f;

    Vector2 _direction;
    float _end;

    protected override void OnStart()
    {
        // Drawn once for each run; a new direction on each update would largely cancel itself out.
        _direction = Steering.RandomDirection(ref Btm.Random);
        _end = Btm.Time + Seconds;
    }

    protected override TaskStatus DoTaskUpdate()
    {
        Move(_direction, MediumInputPriority);
        return Btm.Time < _end ? TaskStatus.Running : TaskStatus.Success;
    }
}

/// <summary>
/// Succeeds if no ground is found within the search distance, or if the nearest ground is too far
/// off to count as standing on it. A bot without a known position isn't reported as stuck.
/// </summary>
public sealed class StuckOutsideNavMesh : ConditionalBase
{
    protected override TaskStatus DoTaskUpdate() =>
        Result(
            TryGetOurPosition(out var ours)
                && !(
                    Btm.Ground.Sample(ours, PathfindingConstants.NavMeshSampleDefaultDistance, out var ground)
                    && Vector3.DistanceSquared(ground, ours) < PathfindingConstants.OnNavMesh
                )
        );
}

/// <summary>Succeeds when the bot has not moved since the last time that this task ran.</summary>
public sealed class SamePositionAsBefore : ConditionalBase
{
    Vector3 _positionInPreviousCall;

    protected override TaskStatus DoTaskUpdate()
    {
        if (!TryGetOurPosition(out var ours))
            return TaskStatus.Failure;
        // Compares only with the call before, so a drift that stays under the tolerance from call
        // to call counts as standing still, however far it leads in the end.
        var isSame = Vector3.DistanceSquared(ours, _positionInPreviousCall) < PathfindingConstants.OnNavMesh;
        _positionInPreviousCall = ours;
        return Result(isSame);
    }
}

/// <summary>Helper functions for horizontal directions of the stick.</summary>
static class Steering
{
    /// <summary>
    /// Offsets up to this length give a zero direction, which avoids a division by zero. An offset
    /// of (3, 4) has length 5 and gives (0.6, 0.8).
    /// </summary>
    const float Shortest = 1e-5f;

    public static Vector2 Direction(Vector2 offset)
    {
        var length = offset.Length();
        return length > Shortest ? offset / length : Vector2.Zero;
    }

    public static Vector2 Direction(Vector3 from, Vector3 to) => Direction(new Vector2(to.X - from.X, to.Z - from.Z));

    /// <summary>
    /// The generator is passed by reference so that the draw advances the caller's own state.
    /// </summary>
    public static Vector2 RandomDirection(ref XorShift random)
    {
        var angle = random.NextFloat() * MathF.Tau;
        return new Vector2((float)Math.Cos(angle), (float)Math.Sin(angle));
    }

    /// <summary>
    /// Leaves out the height and takes no root, so callers must compare it with a squared length:
    /// (0, 5, 0) and (3, 0, 4) give 25.
    /// </summary>
    public static float SquareDistance(Vector3 a, Vector3 b) => (a - b).Horizontal().LengthSquared();
}
