using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Navigation;

public enum PathStatus
{
    Invalid,
    Complete,
    Partial,
}

/// <summary>A path over the ground: its start, each corner, and its end. The object can be reused for the next
/// search.</summary>
public sealed class NavPath
{
    internal readonly List<Vector3> Points = new(64);

    /// <summary>If it is <see cref="PathStatus.Partial"/>, the end can't be reached, and the path leads as close to it
    /// as possible.</summary>
    public PathStatus Status { get; internal set; }
    public ReadOnlySpan<Vector3> Corners => CollectionsMarshal.AsSpan(Points);

    /// <summary>Copies corners until the span is full; returns their number.</summary>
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
