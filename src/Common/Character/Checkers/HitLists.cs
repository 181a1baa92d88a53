namespace Pexa.Common.Character.Checkers;

/// <summary>Lists that queries fill, emptied each time one is taken. Nobody keeps one beyond its own query.</summary>
static class HitLists
{
    [ThreadStatic]
    static List<ColliderCastHit>? _casts;

    [ThreadStatic]
    static List<DistanceHit>? _overlaps;

    public static List<ColliderCastHit> Casts => Emptied(ref _casts);
    public static List<DistanceHit> Overlaps => Emptied(ref _overlaps);

    static List<T> Emptied<T>(ref List<T>? list)
    {
        (list ??= new List<T>(64)).Clear();
        return list;
    }
}
