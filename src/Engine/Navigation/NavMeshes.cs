using System.Numerics;
using Engine.Entities;
using Engine.Transforms;

namespace Engine.Navigation;

/// <summary>Identifies a mesh in <see cref="NavMeshes"/>. The default value refers to none.</summary>
public readonly record struct NavMeshHandle(int Id)
{
    public bool IsValid => Id != 0;
}

/// <summary>Singleton with all ground that can be walked on in a world. Paths never lead from one mesh to another. The
/// methods allocate no memory once the lists have grown.</summary>
public sealed class NavMeshes : IComponent
{
    /// <summary>A body that is no higher above the ground than this, or no deeper below it, counts as on the ground.
    /// That covers small hops, and steps up to the knee, which the ground treats as slopes.</summary>
    public const float Above = 1f,
        Below = 0.8f;

    sealed class PlacedMesh(int id, NavMeshData data)
    {
        public readonly int Id = id;
        public readonly NavMeshData Data = data;
        public RigidTransform Pose,
            Inverse;

        public void MoveTo(in RigidTransform pose)
        {
            var inverseRotation = Quaternion.Inverse(pose.rot);
            Pose = pose;
            Inverse = new RigidTransform(inverseRotation, -Vector3.Transform(pose.pos, inverseRotation));
        }
    }

    readonly List<PlacedMesh> meshes = [];
    readonly PathSearch search = new();
    int lastId;

    public bool IsEmpty => meshes.Count == 0;

    public NavMeshHandle Add(NavMeshData data) => Add(data, RigidTransform.Identity);

    public NavMeshHandle Add(NavMeshData data, in RigidTransform pose)
    {
        var mesh = new PlacedMesh(++lastId, data);
        mesh.MoveTo(pose);
        meshes.Add(mesh);
        return new NavMeshHandle(lastId);
    }

    /// <summary>Moves a mesh. Returns false if it no longer exists.</summary>
    public bool Move(NavMeshHandle handle, in RigidTransform pose)
    {
        for (var i = 0; i < meshes.Count; i++)
        {
            if (meshes[i].Id != handle.Id)
                continue;
            meshes[i].MoveTo(pose);
            return true;
        }
        return false;
    }

    public void Remove(NavMeshHandle handle) => meshes.RemoveAll(mesh => mesh.Id == handle.Id);

    public void Clear() => meshes.Clear();

    /// <summary>Finds the point of the ground nearest to the given one. A point on the ground is returned
    /// unchanged.</summary>
    public bool Sample(Vector3 point, float radius, out Vector3 nearest) =>
        Find(point, radius, out _, out _, out nearest);

    public bool Sample(Vector3 point, float radius) => Find(point, radius, out _, out _, out _);

    /// <summary>Finds the mesh and island at a point. Two points with the same mesh and island are connected.</summary>
    public bool TryGetIsland(Vector3 point, float radius, out NavMeshHandle mesh, out int island)
    {
        var isFound = Find(point, radius, out var found, out var polygon, out _);
        (mesh, island) = isFound ? (new NavMeshHandle(found!.Id), found.Data.Islands[polygon]) : default;
        return isFound;
    }

    /// <summary>Whether one can walk from the ground at one point to the ground at another.</summary>
    public bool IsConnected(Vector3 from, Vector3 to, float radius = PathSearch.Reach) =>
        Find(from, radius, out var mesh, out var start, out _)
        && Find(to, radius, out var other, out var end, out _)
        && mesh == other
        && mesh!.Data.Islands[start] == mesh.Data.Islands[end];

    /// <summary>Finds the shortest path. Returns false if one of the points is not near the ground.</summary>
    public bool FindPath(Vector3 from, Vector3 to, NavPath path)
    {
        path.Clear();
        if (
            !Find(from, PathSearch.Reach, out var mesh, out var start, out var first)
            || !Find(to, PathSearch.Reach, out var other, out var end, out var last)
        )
            return false;
        // If the goal is on another mesh, the path leads to the nearest point on this one.
        var isElsewhere = mesh != other;
        var goal = mesh!.Inverse.Apply(last);
        if (isElsewhere)
            end = -1;
        search.Run(mesh.Data, start, mesh.Inverse.Apply(first), end, goal, path);
        for (var i = 0; i < path.Points.Count; i++)
            path.Points[i] = mesh.Pose.Apply(path.Points[i]);
        return path.Status != PathStatus.Invalid;
    }

    bool Find(Vector3 point, float radius, out PlacedMesh? mesh, out int polygon, out Vector3 nearest)
    {
        mesh = null;
        polygon = -1;
        nearest = default;
        if (!float.IsFinite(point.LengthSquared()))
            return false;
        for (var i = 0; i < meshes.Count; i++)
        {
            var found = meshes[i]
                .Data.Nearest(meshes[i].Inverse.Apply(point), radius, out var localNearest, out var distance);
            if (found < 0 || mesh != null && distance >= radius)
                continue;
            mesh = meshes[i];
            polygon = found;
            radius = distance;
            // Converting the point to the mesh and back would change it slightly.
            nearest = distance == 0 ? point : meshes[i].Pose.Apply(localNearest);
        }
        return mesh != null;
    }
}
