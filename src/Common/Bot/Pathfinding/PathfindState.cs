using Engine.Hosting;

namespace Pexa.Common.Bot.Pathfinding;

/// <summary>A bot's progress on a link. Times are in seconds.</summary>
public sealed class PathfindState(float lastAimTime, Func<float> now, bool verboseLogging = false)
{
    PathGraphLink? _currentLink;
    int _navLinkIndex = -1,
        _linkStep = -1;
    bool _haveLink,
        _haveAim;

    public Vector3 Aim { get; private set; }
    public float StepStartTime { get; private set; }
    public float LastAimTime { get; private set; } = lastAimTime;
    public NavLink? CurrentNavLink { get; private set; }

    /// <summary>Side of the link on which this bot keeps, from -1 to 1 of the link's spread.</summary>
    public float Side { get; set; }

    public bool LinkStepIsValid => _haveLink && _linkStep < CurrentNavLink!.Steps.Length;
    public bool IsFirstStep => _linkStep == 0;
    public bool IsLastStep => _linkStep == CurrentNavLink!.Steps.Length - 1;
    public bool HasNextNavLink => _haveLink && _navLinkIndex + 1 < _currentLink!.NavLinks.Length;
    public LinkStep CurrentLinkStep => StepAt(_linkStep);
    public bool PreviousLinkStepIsValid => _haveLink && _linkStep >= 1 && _linkStep <= CurrentNavLink!.Steps.Length;
    public LinkStep PreviousLinkStep => StepAt(_linkStep - 1);

    public bool HaveAim
    {
        get => _haveAim;
        set
        {
            _haveAim = value;
            LastAimTime = now();
        }
    }

    /// <summary>The step after the current one in the current part of the link, or null if there is none.</summary>
    public LinkStep? NextLinkStep => LinkStepIsValid && !IsLastStep ? StepAt(_linkStep + 1) : null;

    /// <summary>Squared horizontal distance of a position from the line between the last step's point and the current
    /// one.</summary>
    public float SquareDistanceFromLink(Vector3 position)
    {
        if (!PreviousLinkStepIsValid || !LinkStepIsValid)
            return 0;
        var from = PreviousLinkStep.Point;
        var to = CurrentLinkStep.Point;
        var line = new Vector2(to.X - from.X, to.Z - from.Z);
        var fromStart = new Vector2(position.X - from.X, position.Z - from.Z);
        var share =
            line.LengthSquared() > 0 ? Math.Clamp(Vector2.Dot(line, fromStart) / line.LengthSquared(), 0, 1) : 0;
        return (fromStart - line * share).LengthSquared();
    }

    public bool TrySetLink(PathGraphLink link, int index)
    {
        if (_haveLink && _currentLink == link)
            return false;
        _currentLink = link;
        _navLinkIndex = index;
        _haveLink = true;
        SetNavLink(link.NavLinks[index]);
        return LinkStepIsValid;
    }

    public void SetNavLink(NavLink part)
    {
        if (verboseLogging)
            Log.Info(
                $"[PathfindState] SetNavLink: {_navLinkIndex + 1}/{_currentLink?.NavLinks.Length}\n{TimeInStep()}"
            );
        CurrentNavLink = part;
        _linkStep = 0;
        StepStartTime = now();
        ResetAim();
    }

    /// <summary>Goes on to the next part of the link. Returns false if that was the last.</summary>
    public bool TrySetNextNavLink()
    {
        if (_currentLink == null || ++_navLinkIndex >= _currentLink.NavLinks.Length)
            return false;
        SetNavLink(_currentLink.NavLinks[_navLinkIndex]);
        return true;
    }

    public int IncrementLinkStep()
    {
        _linkStep++;
        if (verboseLogging)
            Log.Info($"[PathfindState] IncrementStep: {_linkStep + 1}/{CurrentNavLink?.Steps.Length}\n{TimeInStep()}");
        StepStartTime = now();
        return _linkStep;
    }

    public void SetAim(Vector3 point)
    {
        Aim = point;
        HaveAim = true;
    }

    /// <summary>Sets an aim on the navigation mesh, and leaves the link.</summary>
    public void SetAimForSimplePath(Vector3 point)
    {
        SetAim(point);
        _haveLink = false;
    }

    public void ResetAim()
    {
        Aim = default;
        HaveAim = false;
    }

    public void Reset(string reason)
    {
        if (verboseLogging)
            Log.Info($"[PathfindState] Reset with reason: {reason}");
        _navLinkIndex = -1;
        _linkStep = -1;
        _haveLink = false;
        _currentLink = null;
        CurrentNavLink = null;
        ResetAim();
    }

    string TimeInStep() => $"Was in previous step for {now() - StepStartTime} seconds.";

    /// <summary>Returns a step, shifted to this bot's side, so that bots go side by side.</summary>
    LinkStep StepAt(int index)
    {
        var steps = CurrentNavLink!.Steps;
        var step = steps[index];
        var linkLine = steps[^1].Point - steps[0].Point;
        var length = new Vector2(linkLine.X, linkLine.Z).Length();
        if (CurrentNavLink.Spread <= 0 || length < 0.1f)
            return step;
        return step with
        {
            Point = step.Point + new Vector3(linkLine.Z, 0, -linkLine.X) * (Side * CurrentNavLink.Spread / length),
        };
    }
}
