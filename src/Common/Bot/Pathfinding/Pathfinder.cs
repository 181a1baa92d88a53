using Engine.Navigation;
using Pexa.Utils;

namespace Pexa.Common.Bot.Pathfinding;

/// <summary>Finds paths for the bots: over the navigation mesh if it connects two points, otherwise by links.</summary>
public sealed class Pathfinder(BehaviorTreeManager manager)
{
    public enum LinkFindResult
    {
        Failure,
        FoundPath,
        FoundLink,
    }

    const int MaxContainingAreasCacheSize = 64;

    readonly Dictionary<Vector3, int> _containingAreas = new(96);
    readonly NavPath _path = new();
    readonly Vector3[] _corners = new Vector3[64];

    NavMeshes Ground => manager.Ground;

    /// <summary>Finds the first link of the best route. If the navigation mesh connects the points, no link is needed
    /// and the result is the path itself.</summary>
    public LinkFindResult FindNextCheapestLinkUsingAreas(
        Vector3 start,
        Vector3 finish,
        GraphSceneBehaviour? graph,
        out PathGraphLink? link,
        out float cost,
        out int navLinkIndex
    )
    {
        link = null;
        cost = 0;
        navLinkIndex = 0;
        if (
            graph == null
            || MathU.IsNaN(start)
            || MathU.IsNaN(finish)
            || !Ground.Sample(finish, PathfindingConstants.NavMeshSampleCloseEnoughDistance, out finish)
        )
            return LinkFindResult.Failure;
        if (
            Ground.IsConnected(start, finish)
            && Ground.FindPath(start, finish, _path)
            && _path.Status == PathStatus.Complete
        )
            return LinkFindResult.FoundPath;
        if (!TryFindContainingArea(graph.Areas, finish, out var finishArea))
            return LinkFindResult.Failure;
        if (!TryFindContainingArea(graph.Areas, start, out var startArea))
            return TryFindClosestDynamicGraphLink(start, out link, out navLinkIndex)
                ? LinkFindResult.FoundLink
                : LinkFindResult.Failure;
        link = finishArea.PathStarts[startArea.MyId];
        if (link is not { NavLinks.Length: > 0 })
            return LinkFindResult.Failure;
        cost = finishArea.Costs[startArea.MyId];
        return LinkFindResult.FoundLink;
    }

    public bool TryFindLink(Vector3 start, Vector3 finish, out PathGraphLink? link, out int navLinkIndex)
    {
        link = null;
        navLinkIndex = 0;
        return !Ground.IsConnected(start, finish, PathfindingConstants.NavMeshSampleCloseEnoughDistance)
            && FindNextCheapestLinkUsingAreas(start, finish, manager.NavigationLinks, out link, out _, out navLinkIndex)
                == LinkFindResult.FoundLink;
    }

    /// <summary>Finds a rope or rail that begins on the island of `start` and shortens the way to `finish`.</summary>
    public bool TryFindRide(Vector3 start, Vector3 finish, out PathGraphLink ride)
    {
        ride = null!;
        if (manager.NavigationLinks is not { } graph)
            return false;
        foreach (var candidate in graph.Rides)
        {
            var takeOff = candidate.NavLinks[0].Steps[0].Point;
            var landing = candidate.NavLinks[0].Steps[^1].Point;
            var walkingDistance = Vector3.Distance(start, takeOff) + Vector3.Distance(landing, finish);
            var isShorter = walkingDistance < Vector3.Distance(start, finish);
            if (isShorter && Ground.IsConnected(start, takeOff) && TryGetPathLength(landing, finish, out _))
            {
                ride = candidate;
                return true;
            }
        }
        return false;
    }

    public bool TryGetPathLength(Vector3 start, Vector3 finish, out float length)
    {
        var found = FindNextCheapestLinkUsingAreas(start, finish, manager.NavigationLinks, out _, out length, out _);
        if (found != LinkFindResult.FoundPath)
            return found == LinkFindResult.FoundLink;
        var count = _path.CopyCorners(_corners);
        for (var i = 1; i < count; i++)
            length += Vector3.Distance(_corners[i - 1], _corners[i]);
        return true;
    }

    /// <summary>Whether a new target is better than the last one found: nearer if `checkIfCloser`, else farther away,
    /// by the length of the path.</summary>
    public bool IsBetterTarget(
        float maxLength,
        Vector3 ourPosition,
        Entity? lastFound,
        float lastLength,
        Vector3 newPosition,
        bool checkIfCloser,
        out float length
    )
    {
        length = 0;
        var distance = Vector3.DistanceSquared(ourPosition, newPosition);
        if (
            maxLength * maxLength < distance
            || lastFound != null && checkIfCloser && distance > lastLength * lastLength
        )
            return false;
        if (!TryGetPathLength(ourPosition, newPosition, out length) || maxLength < length)
            return false;
        return lastFound == null || (checkIfCloser ? length < lastLength : length > lastLength);
    }

    /// <summary>Finds the first corner of the path over the navigation mesh. The whole path is left in
    /// `path`.</summary>
    public bool TryGetNavMeshAimPoint(Vector3 start, Vector3 finish, NavPath path, out Vector3 aim)
    {
        var isFound =
            Ground.IsConnected(start, finish)
            && Ground.FindPath(start, finish, path)
            && path is { Status: PathStatus.Complete, Corners.Length: >= 2 };
        aim = isFound ? path.Corners[1] : default;
        return isFound;
    }

    public bool TryFindContainingArea(List<PathGraphArea> areas, Vector3 position, out PathGraphArea area)
    {
        area = null!;
        if (_containingAreas.TryGetValue(position, out var known) && known < areas.Count)
        {
            area = areas[known];
            return true;
        }
        if (!Ground.Sample(position, PathfindingConstants.NavMeshSampleAreaSearchDistance, out var point))
            return false;
        foreach (var candidate in areas)
        {
            if (!Ground.IsConnected(point, candidate.PointWithin))
                continue;
            _containingAreas[position] = candidate.MyId;
            area = candidate;
            return true;
        }
        return false;
    }

    /// <summary>Finds the part of a link that begins nearest. It is for bots on no island, who are most likely on
    /// something that moves.</summary>
    public bool TryFindClosestDynamicGraphLink(Vector3 position, out PathGraphLink? link, out int navLinkIndex)
    {
        link = null;
        navLinkIndex = 0;
        if (manager.DynamicGraphLinks is not { } links)
            return false;
        var best = float.MaxValue;
        for (var i = 0; i < links.Count; i++)
        for (var part = 0; part < links[i].NavLinks.Length; part++)
        {
            var distance = Vector3.DistanceSquared(position, links[i].NavLinks[part].Steps[0].Point);
            if (distance >= best)
                continue;
            best = distance;
            link = links[i];
            navLinkIndex = part;
        }
        return link != null;
    }

    /// <summary>Called once a tick to keep the cache from growing.</summary>
    public void Clear()
    {
        if (_containingAreas.Count >= MaxContainingAreasCacheSize)
            _containingAreas.Clear();
    }

    /// <summary>Called when the level has changed.</summary>
    internal void Forget() => _containingAreas.Clear();
}
