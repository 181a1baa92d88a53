/*
 * Narrows down which of many boxes a still or moving box can touch, without testing each of them.
 * Build divides Order recursively, so that every node covers one unbroken range of it, and stores
 * only the nodes' bounds, not the boxes. Walk descends from node 0, tests nodes with Touches and
 * hands the items of the leaves it reaches to the visitor, whose Limit can cut off further
 * branches. Build must run again when boxes change. It renumbers the items and rewrites the arrays
 * in place, so it must not run during a Walk.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Engine.Physics;

/// <summary>A box that moves along a straight line. Without movement, it finds what it overlaps.</summary>
readonly struct SweptBox
{
    public readonly Vector128<float> Center,
        Half,
        Inverse;

    public SweptBox(in Aabb box, Vector3 delta)
    {
        Center = box.Center.AsVector128Unsafe() & Mask;
        Half = (box.Extents * 0.5f).AsVector128Unsafe() & Mask;
        Inverse = Vector128.Create(Safe(delta.X), Safe(delta.Y), Safe(delta.Z), 0);
    }

    /// <summary>
    /// Keeps X, Y and Z and clears the fourth lane, which holds undefined bits after
    /// AsVector128Unsafe, and First or Count after loading a node.
    /// </summary>
    internal static Vector128<float> Mask => Vector128.Create(-1, -1, -1, 0).AsSingle();

    static float Safe(float delta) => MathF.Abs(delta) < 1e-20f ? 1e20f : 1 / delta;
}

/// <summary>Gets the items that a tree finds. It may lower <see cref="Limit"/> during the search.</summary>
interface IBoundsVisitor
{
    /// <summary>Items beyond this share of the movement are not needed.</summary>
    float Limit { get; }
    /// <summary>
    /// Gets a position in the tree, which Order turns into the original index. Only the leaf's
    /// bounds were tested, so the item's own box may still miss.
    /// </summary>
    void Visit(int item);
}

/// <summary>A binary tree of boxes, which is built all at once. Items are numbered by their position in the tree;
/// <see cref="Order"/> contains their original indexes.</summary>
sealed class BoundsTree
{
    const int LeafSize = 4,
        Bins = 12,
        DepthOfSearch = 24;

    /// <summary>
    /// The order of the fields matters: Touches loads 16 bytes from Min and from Max, and the
    /// integer after each vector fills the last four.
    /// </summary>
    [StructLayout(LayoutKind.Sequential)]
    struct Node
    {
        public Vector3 Min;

        /// <summary>Index of the first child, which the second one follows. For a leaf, index of the first
        /// item.</summary>
        public int First;
        public Vector3 Max;

        /// <summary>Number of items in a leaf; 0 for a node with children.</summary>
        public int Count;
    }

    Node[] nodes = new Node[1];
    int nodeCount;
    /// <summary>
    /// Only the first Count entries are valid, as the array keeps its size when a later build has
    /// fewer items.
    /// </summary>
    public int[] Order = [];
    public int Count { get; private set; }
    public Aabb Bounds { get; private set; } = Aabb.Empty;

    public BoundsTree() { }

    public BoundsTree(ReadOnlySpan<Aabb> boxes) => Build(boxes);

    public void Build(ReadOnlySpan<Aabb> boxes)
    {
        Count = boxes.Length;
        if (Order.Length < Count)
            Order = new int[Math.Max(Count, Order.Length * 2)];
        // Both sides of a split get at least one item, so there are at most Count leaves and 2 *
        // Count - 1 nodes. Split relies on this: it holds a reference into the array, which must
        // not be replaced meanwhile.
        if (nodes.Length < Count * 2 + 1)
            nodes = new Node[Count * 2 + 1];
        for (var i = 0; i < Count; i++)
            Order[i] = i;
        nodeCount = 1;
        Bounds = Aabb.Empty;
        if (Count == 0)
            return;
        Split(0, 0, Count, boxes, 0);
        Bounds = new Aabb(nodes[0].Min, nodes[0].Max);
    }

    /// <summary>Makes the node at an index from a range of items, and splits it if there are too many.</summary>
    void Split(int index, int first, int count, ReadOnlySpan<Aabb> boxes, int depth)
    {
        var bounds = Aabb.Empty;
        var centers = Aabb.Empty;
        foreach (var item in Order.AsSpan(first, count))
        {
            bounds = bounds.Including(boxes[item]);
            centers = centers.Including(boxes[item].Center);
        }
        ref var node = ref nodes[index];
        node.Min = bounds.Min;
        node.Max = bounds.Max;
        node.First = first;
        node.Count = count;
        if (count <= LeafSize)
            return;

        var spread = centers.Extents;
        var axis =
            spread.X >= spread.Y && spread.X >= spread.Z ? 0
            : spread.Y >= spread.Z ? 1
            : 2;
        var middle = spread[axis] > 0 && depth < DepthOfSearch ? Partition(first, count, boxes, centers, axis) : first;
        // Without a usable cut, the range is halved by count, which always ends in leaves of at
        // most LeafSize items. If all centers coincide, sorting would change nothing.
        if (middle == first || middle == first + count)
        {
            middle = first + count / 2;
            if (spread[axis] > 0)
                SortBy(axis, first, count, boxes);
        }
        var left = nodeCount;
        nodeCount += 2;
        node.First = left;
        node.Count = 0;
        Split(left, first, middle - first, boxes, depth + 1);
        Split(left + 1, middle, first + count - middle, boxes, depth + 1);
    }

    void SortBy(int axis, int first, int count, ReadOnlySpan<Aabb> boxes)
    {
        var keys = new float[count];
        for (var i = 0; i < count; i++)
            keys[i] = boxes[Order[first + i]].Center[axis];
        keys.AsSpan().Sort(Order.AsSpan(first, count));
    }

    /// <summary>Divides items where the two sides are cheapest to search. Returns where the second side
    /// begins.</summary>
    int Partition(int first, int count, ReadOnlySpan<Aabb> boxes, in Aabb centers, int axis)
    {
        Span<Aabb> bins = stackalloc Aabb[Bins];
        Span<int> counts = stackalloc int[Bins];
        Span<float> costs = stackalloc float[Bins];
        bins.Fill(Aabb.Empty);
        var start = centers.Min[axis];
        // The factor just below 1 keeps the largest center inside the last bin: it lands at
        // 11.9988, so in bin 11 rather than 12. A tiny spread can make the scale infinite, and
        // then the caller halves the range instead.
        var scale = Bins * 0.9999f / (centers.Max[axis] - start);
        if (!float.IsFinite(scale))
            return first;
        foreach (var item in Order.AsSpan(first, count))
        {
            var bin = (int)((boxes[item].Center[axis] - start) * scale);
            bins[bin] = bins[bin].Including(boxes[item]);
            counts[bin]++;
        }
        var side = Aabb.Empty;
        for (int i = 0, sum = 0; i < Bins - 1; i++)
        {
            side = side.Including(bins[i]);
            sum += counts[i];
            // The cost of a side is half its surface times its number of items. An empty side
            // costs infinity, so a cut that leaves one is never chosen.
            costs[i] = sum == 0 ? float.PositiveInfinity : Area(side) * sum;
        }
        side = Aabb.Empty;
        var best = float.PositiveInfinity;
        var cut = 0;
        for (int i = Bins - 1, sum = 0; i > 0; i--)
        {
            side = side.Including(bins[i]);
            sum += counts[i];
            var cost = sum == 0 ? float.PositiveInfinity : costs[i - 1] + Area(side) * sum;
            if (cost < best)
            {
                best = cost;
                cut = i;
            }
        }
        if (cut == 0)
            return first;
        var middle = first;
        // Must compute the bin exactly as above, or the sides would not match the costs of the
        // cut.
        for (var i = first; i < first + count; i++)
            if ((int)((boxes[Order[i]].Center[axis] - start) * scale) < cut)
            {
                (Order[i], Order[middle]) = (Order[middle], Order[i]);
                middle++;
            }
        return middle;

        static float Area(in Aabb box)
        {
            var size = box.Extents;
            return size.X * size.Y + size.Y * size.Z + size.Z * size.X;
        }
    }

    /// <summary>Passes all items to the visitor whose boxes the moving box may touch. Nearer ones mostly come
    /// first.</summary>
    public void Walk<T>(in SweptBox box, ref T visitor)
        where T : struct, IBoundsVisitor, allows ref struct
    {
        if (Count == 0)
            return;
        // Holds at most one waiting sibling per level. Past DepthOfSearch the ranges halve, so a
        // million items need at most 24 + 18 levels.
        Span<(int node, float entry)> stack = stackalloc (int, float)[64];
        var top = 0;
        var current = 0;
        ref var all = ref MemoryMarshal.GetArrayDataReference(nodes);
        if (!Touches(all, box, visitor.Limit, out _))
            return;
        while (true)
        {
            ref var node = ref Unsafe.Add(ref all, current);
            if (node.Count > 0)
                for (var i = node.First; i < node.First + node.Count; i++)
                    visitor.Visit(i);
            else
            {
                var left = node.First;
                var limit = visitor.Limit;
                var touchesLeft = Touches(Unsafe.Add(ref all, left), box, limit, out var leftEntry);
                var touchesRight = Touches(Unsafe.Add(ref all, left + 1), box, limit, out var rightEntry);
                if (touchesLeft && touchesRight)
                {
                    if (leftEntry <= rightEntry)
                    {
                        stack[top++] = (left + 1, rightEntry);
                        current = left;
                    }
                    else
                    {
                        stack[top++] = (left, leftEntry);
                        current = left + 1;
                    }
                    continue;
                }
                if (touchesLeft || touchesRight)
                {
                    current = touchesLeft ? left : left + 1;
                    continue;
                }
            }
            // The limit may have dropped since a node was stored: one entered at 0.7 is skipped
            // after a hit at 0.4.
            do
            {
                if (top == 0)
                    return;
                top--;
            } while (stack[top].entry > visitor.Limit);
            current = stack[top].node;
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static bool Touches(in Node node, in SweptBox box, float limit, out float entry)
    {
        var min = Vector128.LoadUnsafe(in node.Min.X) & SweptBox.Mask;
        var max = Vector128.LoadUnsafe(in node.Max.X) & SweptBox.Mask;
        // Growing the node by half the moving box reduces the test to a point on a line. For a
        // node from 4 to 6, a half size of 1 and a movement of 10 from 0, the point enters at 0.3
        // and leaves at 0.7.
        var a = (min - box.Half - box.Center) * box.Inverse;
        var b = (max + box.Half - box.Center) * box.Inverse;
        var near = Vector128.Min(a, b);
        var far = Vector128.Max(a, b);
        // It touches if it has entered on all axes before it leaves on any. The 0 makes the entry
        // 0 for a box that starts inside, and rules out nodes behind it.
        entry = MathF.Max(MathF.Max(near[0], near[1]), MathF.Max(near[2], 0));
        return entry <= MathF.Min(MathF.Min(far[0], far[1]), MathF.Min(far[2], limit));
    }
}
