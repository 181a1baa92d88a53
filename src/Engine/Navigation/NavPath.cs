using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Navigation;

public enum PathStatus
{
    Invalid,
    Complete,
    Partial,
}

/// <summary>A way over the ground, from its start through each turn to its end. Meant to be reused.</summary>
public sealed class NavPath
{
    internal readonly List<Vector3> Points = new(64);

    /// <summary>Partial: the end can't be reached, and the way leads as near to it as one can come.</summary>
    public PathStatus Status { get; internal set; }
    public ReadOnlySpan<Vector3> Corners => CollectionsMarshal.AsSpan(Points);

    /// <summary>Copies as many corners as there is room for.</summary>
    public int CopyCorners(Span<Vector3> corners)
    {
        var count = Math.Min(corners.Length, Points.Count);
        Corners[..count].CopyTo(corners);
        return count;
    }

    public void Clear()
    {
        Points.Clear();
        Status = PathStatus.Invalid;
    }
}
