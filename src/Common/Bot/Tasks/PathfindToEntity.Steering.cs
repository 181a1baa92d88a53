namespace Pexa.Server.Bot.Tasks;

/// <summary>Sets stick and buttons for each kind of step.</summary>
partial class PathfindToEntity
{
    bool Steer(Vector3 ours, in LinkStep step)
    {
        if (step.Type == LinkStepType.NavMeshToPoint)
        {
            if (!_state.HaveAim)
            {
                if (TryAim(ours, step.Point, out var aim))
                    _state.SetAim(aim);
                else if (IsCarried)
                    _state.SetAim(step.Point);
                else
                    return false;
            }
            _input.Direction = Towards(ours, _state.Aim);
            SprintTowards(ours, _state.Aim);
            return true;
        }

        var direction =
            IsByWall(step) ? AlongWall(ours)
            : step.Type == LinkStepType.SlideToPoint ? Steering.Direction(ours, step.Point)
            : Towards(ours, step.Point);
        var inStep = Btm.Time - _state.StepStartTime;
        if (step.Type == LinkStepType.SlideToPoint)
            _input.SetButton(Buttons.Slide, true);
        if (
            _state.PreviousLinkStepIsValid
            && inStep < 0.4f
            && ours.Y > step.Point.Y + 0.2f
            && ours.Y > _state.PreviousLinkStep.Point.Y - 3
        )
        {
            // The bot has just run off an edge, and already past the point below. It must not steer back into the wall.
            var ahead = Steering.Direction(_state.PreviousLinkStep.Point, step.Point);
            var back = Vector2.Dot(direction, ahead);
            if (back < 0)
                direction -= back * ahead;
        }
        _input.Direction = direction;
        if (step.Type == LinkStepType.JumpToPoint && _state.PreviousLinkStepIsValid)
        {
            // If a hit or a pause has interrupted the bot before its jump, it presses the button again.
            var hasToJump =
                !IsInTheAir(out _)
                && Steering.SquareDistance(ours, step.Point)
                    > 0.5f * Steering.SquareDistance(_state.PreviousLinkStep.Point, step.Point);
            _isJumpPressed = hasToJump ? !_isJumpPressed : inStep < HoldTime(_state.PreviousLinkStep.Point, step.Point);
            _input.SetButton(Buttons.Jump, _isJumpPressed);
        }

        if (
            inStep >= (step.Type == LinkStepType.JumpToPoint ? MaxTimeInJumpLinkStep : MaxTimeInLinkStep)
            && !_state.TrySetNextNavLink()
        )
            _state.Reset(StateResetReason_MaxTimeInLinkStepExceeded);
        return true;
    }

    /// <summary>Sprints on a straight stretch. The more skilled a bot is, the later it slows down for the next
    /// corner.</summary>
    void SprintTowards(Vector3 ours, Vector3 aim)
    {
        var stretch = Btm.SkillLevels.GetValueOrDefault(OurEntity, SkillLevel.Weak) switch
        {
            SkillLevel.Hard => 6,
            SkillLevel.Medium => 10,
            _ => float.PositiveInfinity,
        };
        _input.SetButton(Buttons.Sprint, Steering.SquareDistance(ours, aim) > stretch * stretch);
    }

    /// <summary>Whether a step leads onto a wall or along it.</summary>
    bool IsByWall(in LinkStep step) =>
        step.Type == LinkStepType.WallRunToPoint
        || step.Type == LinkStepType.JumpToPoint && _state.NextLinkStep is { Type: LinkStepType.WallRunToPoint };

    /// <summary>Returns the direction ahead and slightly into the wall, more so while there is a gap between the bot
    /// and the wall.</summary>
    Vector2 AlongWall(Vector3 ours)
    {
        var part = _state.CurrentNavLink!;
        var gap = Vector3.Dot(part.Steps[^2].Point - ours, part.Wall);
        return Steering.Direction(Vector3.Zero, part.AlongWall + part.Wall * (0.6f + Math.Clamp(gap * 2, 0, 2.5f)));
    }

    bool HasPassed(Vector3 ours, Vector3 point) => Vector3.Dot(_state.CurrentNavLink!.AlongWall, ours - point) > -0.3f;

    bool IsCarried => Btm.CharacterMotions.TryGetValue(OurEntity, out var motion) && motion.IsCarried;

    bool IsInTheAir(out Vector3 velocity)
    {
        var isKnown = Btm.CharacterMotions.TryGetValue(OurEntity, out var motion);
        velocity = motion.Velocity;
        return isKnown && !motion.IsGrounded;
    }

    /// <summary>Returns the direction of the stick for reaching a point: on the ground straight towards it, in the air
    /// so that the bot lands on it.</summary>
    Vector2 Towards(Vector3 ours, Vector3 point)
    {
        if (!IsInTheAir(out var velocity) || velocity.Y > 0 && point.Y > ours.Y + 0.5f)
            return Steering.Direction(ours, point);
        var gravity = Btm.Content.Hero.Gravity;
        var discriminant = velocity.Y * velocity.Y + 2 * gravity * (ours.Y - point.Y);
        if (discriminant <= 0)
            return Steering.Direction(ours, point);
        var time = MathF.Max(0.05f, (velocity.Y + MathF.Sqrt(discriminant)) / gravity);
        var wanted = new Vector2(point.X - ours.X, point.Z - ours.Z) / time;
        if (wanted.Length() > Btm.Content.Hero.RunSpeed)
            wanted *= Btm.Content.Hero.RunSpeed / wanted.Length();
        var change = wanted - new Vector2(velocity.X, velocity.Z);

        // Correct the flight until it is right, and start again only when it is clearly wrong, so that the stick
        // doesn't flicker.
        _isCorrecting = change.Length() > (_isCorrecting ? MinCorrection : MinError);
        return _isCorrecting ? Steering.Direction(change) : Vector2.Zero;
    }

    /// <summary>Error of the velocity, in metres a second, at which a correction ends, and at which one
    /// begins.</summary>
    const float MinCorrection = 0.5f,
        MinError = 1.5f;

    /// <summary>Returns how long to hold the jump button. The longer it is held, the higher is the jump; a short hop
    /// lands sooner.</summary>
    static float HoldTime(Vector3 from, Vector3 to) =>
        to.Y - from.Y > 0.7f || Steering.SquareDistance(from, to) > 3.2f * 3.2f ? 0.45f : 0;
}
