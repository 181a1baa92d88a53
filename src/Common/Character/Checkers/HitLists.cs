namespace Pexa.Common.Character.Checkers;

/// <summary>Shared lists for the results of physics queries. Each access empties the list, so nobody may keep it beyond
/// one query.</summary>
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
