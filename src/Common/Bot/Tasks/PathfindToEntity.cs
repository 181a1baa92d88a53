using Engine.Navigation;
using Engine.Trees;
using TaskStatus = Engine.Trees.TaskStatus;

namespace Pexa.Server.Bot.Tasks;

/// <summary>Moves the bot to a target anywhere in the level: over the navigation mesh if it leads there, otherwise from
/// island to island by links. Its input has the lowest priority, so that attacks and rescues come first.</summary>
public sealed partial class PathfindToEntity : ActionBase
{
    public const string StateResetReason_TargetReached = "TargetReached",
        StateResetReason_LastLinkStepCompleted = "LastLinkStepCompleted",
        StateResetReason_MaxTimeInLinkStepExceeded = "MaxTimeInLinkStepExceeded",
        StateResetReason_CanNotNavMeshToPointToDifferentArea = "CanNotNavMeshToPointToDifferentArea",
        StateResetReason_TaskFinished = "TaskFinished";
    const string StateResetReason_Stuck = "Stuck",
        StateResetReason_OffTheLink = "OffTheLink";

    // Distances are in metres, times in seconds.
    public SharedFloat HowCloseToCome = new();
    public float HowOftenToCheckForGettingStuck = 2;
    public SharedEntity target = new();
    public float HowOftenToReaim = 0.8f;
    public float HowFarFromAimToReaimEveryFrame = 1;
    public float MaxTimeInLinkStep = 5;
    public float MaxTimeInJumpLinkStep = 3;
    public float LinkStepCompleteDistance = 0.3f;
    public float LinkStepSafeWaitDistance = 2;

    /// <summary>Maximum distance by which bots on the same path keep apart.</summary>
    public float DispersionRadius = 2;
    public float HowOftenToCheckForSameArea = 5;

    readonly NavPath _path = new(),
        _asidePath = new();
    int _corner;
    float _pathTime;
    Vector3 _pathEnd;
    PathfindState _state = null!;
    Input _input;
    float _lastSameAreaCheckTime;
    bool _isJumpPressed,
        _isCorrecting;
    Entity _character;

    protected override void OnAwake()
    {
        base.OnAwake();
        _state = new PathfindState(Btm.Time, () => Btm.Time) { Side = Bot.Number * 0.618f % 1 * 2 - 1 };
    }

    protected override TaskStatus DoTaskUpdate()
    {
        if (!TryGetOurPosition(out var ours) || !Btm.AllPositions.TryGetValue(target.Value, out var goal))
            return TaskStatus.Failure;
        if (Btm.Ground.Sample(goal, PathfindingConstants.NavMeshSampleHowFarFromTargetCanBeDistance, out var ground))
            goal = ground;
        _input = default;
        Write();
        if (Vector3.DistanceSquared(ours, goal) < HowCloseToCome.Value * HowCloseToCome.Value)
        {
            _state.Reset(StateResetReason_TargetReached);
            return TaskStatus.Success;
        }
        CheckLink(ours);
        if (IsWrigglingFree(ours))
            return TaskStatus.Running;
        CheckSameArea(ours);
        if (
            _state.HaveAim
            && (
                Btm.Time - _state.LastAimTime > HowOftenToReaim
                || Vector3.DistanceSquared(ours, _state.Aim)
                    < HowFarFromAimToReaimEveryFrame * HowFarFromAimToReaimEveryFrame
            )
        )
            _state.ResetAim();

        ConsiderRide(ours, goal);

        // A bot that stands anywhere on a moving platform has boarded it.
        if (_state is { LinkStepIsValid: true, IsLastStep: true, HasNextNavLink: true } && IsCarried)
            _state.TrySetNextNavLink();
        if (!IsOnLink(ours, goal))
        {
            var status = GoWithoutLink(ours, goal);
            if (status != TaskStatus.Running)
                _state.Reset(StateResetReason_TaskFinished);
            return status;
        }
        var step = _state.CurrentLinkStep;
        if (!_state.IsFirstStep || Steering.SquareDistance(ours, step.Point) < RunUp * RunUp)
            Bot.BusyUntil = Btm.Time + BusyTime;
        DrawDebug(ours, step);
        if (CompletesLink(ours, step))
            return TaskStatus.Running;
        if (!Steer(ours, step))
        {
            _state.Reset(StateResetReason_TaskFinished);
            return TaskStatus.Failure;
        }
        Write();
        return TaskStatus.Running;
    }

    void Write() => Btm.SetInput(OurEntity, _input, LowInputPriority);

    /// <summary>Drops the link when the bot was thrown off it, or has a new character.</summary>
    void CheckLink(Vector3 ours)
    {
        if (
            OurEntity != _character
            || !IsCarried
                && !IsInTheAir(out _)
                && (
                    _state.SquareDistanceFromLink(ours) > MaxDistanceFromLink * MaxDistanceFromLink
                    || HasFallenOff(ours)
                )
        )
            _state.Reset(StateResetReason_OffTheLink);
        _character = OurEntity;
    }

    /// <summary>Whether a bot on firm ground can't go on with its link, because the next step is along a wall, starts
    /// on a moving platform, or leads to a point far above.</summary>
    bool HasFallenOff(Vector3 ours) =>
        _state.LinkStepIsValid
        && (
            _state.CurrentLinkStep is { Type: LinkStepType.WalkToPoint } step && step.Point.Y > ours.Y + 1
            || _state.CurrentLinkStep.Type == LinkStepType.WallRunToPoint
            || _state
                is {
                    IsFirstStep: true,
                    HasNextNavLink: false,
                    CurrentNavLink.TraversalCheckMode: LinkTraversalCheckMode.SamplePosition
                }
        );

    const float MaxDistanceFromLink = 2.5f,
        RunUp = 2.5f,
        BusyTime = 0.1f;

    /// <summary>Drops the link when the bot is no longer on the island of its step: it may have fallen, or the ground
    /// may have disappeared.</summary>
    void CheckSameArea(Vector3 ours)
    {
        if (
            !_state.LinkStepIsValid
            || _state.CurrentLinkStep.Type != LinkStepType.NavMeshToPoint
            || Btm.Time - _lastSameAreaCheckTime <= HowOftenToCheckForSameArea
        )
            return;
        _lastSameAreaCheckTime = Btm.Time;
        if (!Btm.Ground.IsConnected(ours, _state.CurrentLinkStep.Point))
            _state.Reset(StateResetReason_CanNotNavMeshToPointToDifferentArea);
    }

    bool IsOnLink(Vector3 ours, Vector3 goal)
    {
        // A bot that has just found a path over the navigation mesh needs no link.
        if (
            _state is { LinkStepIsValid: false, HaveAim: false }
            && Btm.Pathfinder.TryFindLink(ours, goal, out var link, out var part)
            && _state.TrySetLink(link!, part)
        )
            return true;
        if (!_state.LinkStepIsValid || IsNavLinkTraversable(_state.CurrentNavLink!))
            return _state.LinkStepIsValid;

        // The first step can always be taken. While the part ahead is closed, a bot that is already in the air goes on,
        // one that is riding waits, and one that hasn't jumped yet leaves the link only when it is near.
        return _state.IsFirstStep
            ? !IsCarried
                && Steering.SquareDistance(ours, _state.CurrentLinkStep.Point)
                    > LinkStepSafeWaitDistance * LinkStepSafeWaitDistance
            : IsInTheAir(out _);
    }

    /// <summary>Whether there is ground at all points of a part that needs it. A single point needs none.</summary>
    bool IsNavLinkTraversable(NavLink part)
    {
        if (part.TraversalCheckMode != LinkTraversalCheckMode.SamplePosition || part.Steps.Length < 2)
            return true;
        foreach (var step in part.Steps)
            if (!Btm.Ground.Sample(step.Point, PathfindingConstants.NavMeshSampleDefaultDistance))
                return false;
        return true;
    }

    /// <summary>Moves back onto the navigation mesh, and then over it. If a link is closed at present, the bot waits
    /// for it.</summary>
    TaskStatus GoWithoutLink(Vector3 ours, Vector3 goal)
    {
        var aim = _state.Aim;
        if (
            Btm.Ground.Sample(ours, PathfindingConstants.NavMeshSampleDefaultDistance, out var ground)
            && Vector3.DistanceSquared(ground, ours) >= PathfindingConstants.OnNavMesh
        )
            aim = ground;
        else if (!_state.HaveAim || _state.LinkStepIsValid)
        {
            if (!TryAim(ours, goal, out aim))
                return _state.LinkStepIsValid ? TaskStatus.Running : TaskStatus.Failure;
            if (_path.Corners.Length == 2)
                aim = Beside(ours, aim);
            _state.SetAimForSimplePath(aim);
        }
        _input.Direction = Towards(ours, aim);
        SprintTowards(ours, aim);
        Write();
        return TaskStatus.Running;
    }

    /// <summary>Finds the next corner of the path over the navigation mesh. A path that was found a moment ago is
    /// followed from corner to corner.</summary>
    bool TryAim(Vector3 ours, Vector3 end, out Vector3 aim)
    {
        var isFresh =
            end == _pathEnd
            && Btm.Time - _pathTime < HowOftenToReaim * 2
            && _corner + 1 < _path.Corners.Length
            && Steering.SquareDistance(ours, _path.Corners[_corner])
                < HowFarFromAimToReaimEveryFrame * HowFarFromAimToReaimEveryFrame;
        if (isFresh)
        {
            aim = _path.Corners[++_corner];
            return true;
        }
        _corner = 1;
        _pathTime = Btm.Time;
        _pathEnd = end;
        return Btm.Pathfinder.TryGetNavMeshAimPoint(ours, end, _path, out aim);
    }

    /// <summary>Shifts the aim on a free stretch, so that each bot keeps to its own line. Near the goal the lines
    /// meet.</summary>
    Vector3 Beside(Vector3 ours, Vector3 aim)
    {
        var toAim = aim - ours;
        var length = new Vector2(toAim.X, toAim.Z).Length();
        if (length < 3)
            return aim;
        var aside =
            aim
            + new Vector3(toAim.Z, 0, -toAim.X)
                * (_state.Side * DispersionRadius * Math.Clamp((length - 3) / 8, 0, 1) / length);
        return
            Btm.Pathfinder.TryGetNavMeshAimPoint(ours, aside, _asidePath, out var beside)
            && _asidePath.Corners.Length == 2
            ? beside
            : aim;
    }

    /// <summary>Goes on to the next step when one is completed. Returns true when that was the last step of the
    /// link.</summary>
    bool CompletesLink(Vector3 ours, in LinkStep step)
    {
        var isByWall = IsByWall(step);
        if (
            isByWall
                ? !HasPassed(ours, step.Point)
                : Steering.SquareDistance(ours, step.Point) >= LinkStepCompleteDistance * LinkStepCompleteDistance
        )
            return false;
        if (
            !isByWall
            && step.Type is (LinkStepType.WalkToPoint or LinkStepType.JumpToPoint)
            && step.Point.Y < ours.Y - 0.5f
        )
            return false;

        // The bot can only jump or slide from the ground.
        if (
            !isByWall
            && _state.NextLinkStep is { Type: LinkStepType.JumpToPoint or LinkStepType.SlideToPoint }
            && IsInTheAir(out _)
        )
            return false;
        if (_state.IsLastStep)
        {
            if (_state.TrySetNextNavLink())
                return false;
            _state.Reset(StateResetReason_LastLinkStepCompleted);
            return true;
        }
        _state.IncrementLinkStep();
        _isJumpPressed = _state.CurrentLinkStep.Type == LinkStepType.JumpToPoint;
        _input.SetButton(Buttons.Jump, _isJumpPressed);
        return false;
    }
}
