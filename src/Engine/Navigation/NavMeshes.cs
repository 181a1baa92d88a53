using System.Numerics;
using Engine.Entities;
using Engine.Transforms;

namespace Engine.Navigation;

/// <summary>Names one mesh where it stands. The default value names none.</summary>
public readonly record struct NavMeshHandle(int Id)
{
    public bool IsValid => Id != 0;
}

/// <summary>The ground of a world that can be walked on. One a world. Each mesh is an island, or several, of its own; a way
/// never leads from one mesh to another. Nothing here allocates once the lists have grown.</summary>
public sealed class NavMeshes : IComponent
{
    /// <summary>Ground is a layer: who is so little above it or below it is on it. It covers small hops, and knee-high steps,
    /// which the ground takes as slopes.</summary>
    public const float Above = 1f,
        Below = 0.8f;

    sealed class Placed(int id, NavMeshData data)
    {
        public readonly int Id = id;
        public readonly NavMeshData Data = data;
        public RigidTransform Pose,
            Inverse;

        public void PutAt(in RigidTransform pose)
        {
            var back = Quaternion.Inverse(pose.rot);
            Pose = pose;
            Inverse = new RigidTransform(back, -Vector3.Transform(pose.pos, back));
        }
    }

    readonly List<Placed> meshes = [];
    readonly PathSearch search = new();
    int lastId;

    public bool IsEmpty => meshes.Count == 0;

    public NavMeshHandle Add(NavMeshData data) => Add(data, RigidTransform.Identity);

    public NavMeshHandle Add(NavMeshData data, in RigidTransform pose)
    {
        var placed = new Placed(++lastId, data);
        placed.PutAt(pose);
        meshes.Add(placed);
        return new NavMeshHandle(lastId);
    }

    /// <summary>Puts a mesh elsewhere. False when it is not there any more.</summary>
    public bool Move(NavMeshHandle handle, in RigidTransform pose)
    {
        for (var i = 0; i < meshes.Count; i++)
        {
            if (meshes[i].Id != handle.Id)
                continue;
            meshes[i].PutAt(pose);
            return true;
        }
        return false;
    }

    public void Remove(NavMeshHandle handle) => meshes.RemoveAll(mesh => mesh.Id == handle.Id);

    public void Clear() => meshes.Clear();

    /// <summary>The point of the ground nearest to a place. For a place on the ground it is the place itself.</summary>
    public bool Sample(Vector3 point, float radius, out Vector3 nearest) =>
        Find(point, radius, out _, out _, out nearest);

    public bool Sample(Vector3 point, float radius) => Find(point, radius, out _, out _, out _);

    /// <summary>Names the connected piece of ground at a place: two places with the same mesh and island are connected.</summary>
    public bool TryGetIsland(Vector3 point, float radius, out NavMeshHandle mesh, out int island)
    {
        var isFound = Find(point, radius, out var found, out var polygon, out _);
        (mesh, island) = isFound ? (new NavMeshHandle(found!.Id), found.Data.Islands[polygon]) : default;
        return isFound;
    }

    /// <summary>Whether one can walk from the ground at one place to the ground at another.</summary>
    public bool IsConnected(Vector3 from, Vector3 to, float radius = PathSearch.Reach) =>
        Find(from, radius, out var mesh, out var start, out _)
        && Find(to, radius, out var other, out var end, out _)
        && mesh == other
        && mesh!.Data.Islands[start] == mesh.Data.Islands[end];

    /// <summary>The shortest way. False when a place is not near the ground.</summary>
    public bool FindPath(Vector3 from, Vector3 to, NavPath path)
    {
        path.Clear();
        if (
            !Find(from, PathSearch.Reach, out var mesh, out var start, out var first)
            || !Find(to, PathSearch.Reach, out var other, out var end, out var last)
        )
            return false;
        // An island of another mesh is as near as its nearest point on this one.
        var isElsewhere = mesh != other;
        var goal = mesh!.Inverse.Apply(last);
        if (isElsewhere)
            end = -1;
        search.Run(mesh.Data, start, mesh.Inverse.Apply(first), end, goal, path);
        for (var i = 0; i < path.Points.Count; i++)
            path.Points[i] = mesh.Pose.Apply(path.Points[i]);
        return path.Status != PathStatus.Invalid;
    }

    bool Find(Vector3 point, float radius, out Placed? mesh, out int polygon, out Vector3 nearest)
    {
        mesh = null;
        polygon = -1;
        nearest = default;
        if (!float.IsFinite(point.LengthSquared()))
            return false;
        for (var i = 0; i < meshes.Count; i++)
        {
            var found = meshes[i].Data.Nearest(meshes[i].Inverse.Apply(point), radius, out var at, out var distance);
            if (found < 0 || mesh != null && distance >= radius)
                continue;
            mesh = meshes[i];
            polygon = found;
            radius = distance;
            // Turned there and back, a place would no longer be quite itself.
            nearest = distance == 0 ? point : meshes[i].Pose.Apply(at);
        }
        return mesh != null;
    }
}
