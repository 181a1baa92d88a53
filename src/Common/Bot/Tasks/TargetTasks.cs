/*
 * Picks targets for the bot's behaviour tree from the positions that the manager holds, and checks
 * whether a target can be hit. The choosing tasks write the entity to a shared variable and
 * succeed; when they fail they leave the variable as it was, so an older target may still be in
 * it. Some compare straight-line distances, which is cheap, while others ask the pathfinder for
 * the length of the way. PotentialEnemyTarget combines both and limits the number of path
 * searches.
 */
using Engine.Trees;
using TaskStatus = Engine.Trees.TaskStatus;

namespace Pexa.Server.Bot.Tasks;

/// <summary>Chooses the nearest candidate within sight.</summary>
public abstract class WithinSightBase : ConditionalBase
{
    public float SightRadius = 10;
    public bool IgnoreTeammates = true;
    public SharedEntity target = new();

    protected abstract Dictionary<Entity, Vector3> GetAllPositions();

    /// <summary>
    /// Extra filter for subclasses, asked only after the bot itself and, if so set, its teammates
    /// have been ruled out.
    /// </summary>
    protected virtual bool Counts(Entity candidate) => true;

    protected override TaskStatus DoTaskUpdate()
    {
        if (!TryGetOurPosition(out var ours))
            return TaskStatus.Failure;
        // Starting at the squared radius makes one comparison serve for both range and nearness.
        // With a radius of 10 it starts at 100: a candidate 8 away lowers it to 64, one 9 away
        // (81) is then skipped, and one exactly 10 away never counts.
        var best = SightRadius * SightRadius;
        var isFound = false;
        foreach (var (entity, position) in GetAllPositions())
        {
            if (entity == OurEntity || IgnoreTeammates && IsTeammate(entity) || !Counts(entity))
                continue;
            var distance = Vector3.DistanceSquared(ours, position);
            if (distance >= best)
                continue;
            best = distance;
            target.Value = entity;
            isFound = true;
        }
        return Result(isFound);
    }
}

public sealed class CharacterWithinSight : WithinSightBase
{
    /// <summary>States of the hero's machine. If there are any, only characters in one of them count.</summary>
    public List<string> States = [];

    protected override bool Counts(Entity candidate) =>
        States.Count == 0 || States.Contains(Btm.CharacterMotions.GetValueOrDefault(candidate).State);

    protected override Dictionary<Entity, Vector3> GetAllPositions() => Btm.VincibleCharacterPositionsAsDictionary;
}

public sealed class CollectableWithinSight : WithinSightBase
{
    protected override Dictionary<Entity, Vector3> GetAllPositions() => Btm.CollectablePositions;
}

public sealed class DispenserWithinSight : WithinSightBase
{
    protected override Dictionary<Entity, Vector3> GetAllPositions() => Btm.DispenserPositions;
}

/// <summary>
/// Goes by straight-line distance without any limit, and leaves out teammates in every case.
/// </summary>
public sealed class FarthestCharacter : ConditionalBase
{
    public SharedEntity target = new();

    protected override TaskStatus DoTaskUpdate()
    {
        if (!TryGetOurPosition(out var ours))
            return TaskStatus.Failure;
        // Below any squared distance, so that even a character at the very same spot, with
        // distance 0, is accepted. A value still negative after the loop means that there was no
        // candidate.
        var best = -1f;
        foreach (var (entity, position) in Btm.CharacterPositions)
        {
            if (entity == OurEntity || IsTeammate(entity))
                continue;
            var distance = Vector3.DistanceSquared(ours, position);
            if (distance > best)
            {
                best = distance;
                target.Value = entity;
            }
        }
        return Result(best >= 0);
    }
}

/// <summary>Chooses the character with the longest path to it that is not too long.</summary>
public sealed class FarthestReachableCharacter : ConditionalBase
{
    public SharedEntity target = new();
    public bool IgnoreTeammates = true;
    public float maxDistance;

    protected override TaskStatus DoTaskUpdate()
    {
        if (!TryGetOurPosition(out var ours))
            return TaskStatus.Failure;
        // Stays null until a candidate is accepted; until then the length of 0 stands for no path.
        var found = default(Entity?);
        var length = 0f;
        foreach (var (entity, position) in Btm.CharacterPositions)
        {
            if (entity == OurEntity || IgnoreTeammates && IsTeammate(entity))
                continue;
            // The flag false asks for the longer path, whereas SearchingPickUp passes true for the
            // shorter one.
            if (Btm.Pathfinder.IsBetterTarget(maxDistance, ours, found, length, position, false, out var newLength))
            {
                found = entity;
                length = newLength;
            }
        }
        if (found is not { } best)
            return TaskStatus.Failure;
        target.Value = best;
        return TaskStatus.Success;
    }
}

/// <summary>Chooses an enemy that can be hit and is not too far to walk.</summary>
public sealed class PotentialEnemyTarget : ConditionalBase
{
    public enum FilterCriteriaType
    {
        Nearest,
        Farthest,
        Random,
    }

    /// <summary>Sorts characters by their distance from a point.</summary>
    public sealed class VincibleCharacterSqrDistanceComparer : IComparer<BehaviorTreeManager.VincibleCharacter>
    {
        public Vector3 SourcePosition;
        public bool FarthestFirst;

        /// <summary>
        /// Squared distances sort in the same order as real ones and need no square root.
        /// SourcePosition and FarthestFirst must be set before a sort and stay unchanged during it.
        /// </summary>
        public int Compare(BehaviorTreeManager.VincibleCharacter a, BehaviorTreeManager.VincibleCharacter b)
        {
            var order = Vector3
                .DistanceSquared(a.Position, SourcePosition)
                .CompareTo(Vector3.DistanceSquared(b.Position, SourcePosition));
            return FarthestFirst ? -order : order;
        }
    }

    public float MaxPathLength = 10;
    public FilterCriteriaType FilterCriteria;
    public SharedEntity target = new();

    /// <summary>Maximum number of candidates for which a path is searched.</summary>
    public int TryPickTargetMaxTries = 6;
    public int MaxRandomTargetsToPickFrom = 4;

    /// <summary>
    /// Reused between updates to save allocations; its content is only meaningful within
    /// PickRandom.
    /// </summary>
    readonly List<Entity> _allTargets = new(12);
    readonly VincibleCharacterSqrDistanceComparer _comparer = new();
    /// <summary>
    /// Made once on waking, so that sorting doesn't create a new delegate each time.
    /// </summary>
    Comparison<BehaviorTreeManager.VincibleCharacter> _compare = null!;

    protected override void OnAwake()
    {
        base.OnAwake();
        _compare = _comparer.Compare;
    }

    protected override TaskStatus DoTaskUpdate()
    {
        if (!TryGetOurPosition(out var ours))
            return TaskStatus.Failure;
        var found = FilterCriteria switch
        {
            FilterCriteriaType.Random => PickRandom(ours),
            FilterCriteriaType.Nearest or FilterCriteriaType.Farthest => PickSorted(ours),
            _ => Entity.Null,
        };
        if (found.IsNull)
            return TaskStatus.Failure;
        target.Value = found;
        return TaskStatus.Success;
    }

    /// <summary>
    /// Draws from the first reachable enemies in list order, not from all of them. By default it
    /// stops at 4 reachable ones or after 6 path searches, whichever comes first.
    /// </summary>
    Entity PickRandom(Vector3 ours)
    {
        _allTargets.Clear();
        var tries = 0;
        foreach (var (entity, position) in Btm.VincibleCharacterPositions)
        {
            if (entity == OurEntity || IsTeammate(entity))
                continue;
            if (IsNearEnough(ours, position))
                _allTargets.Add(entity);
            if (_allTargets.Count >= MaxRandomTargetsToPickFrom || ++tries >= TryPickTargetMaxTries)
                break;
        }
        return _allTargets.Count == 0 ? Entity.Null : _allTargets[Btm.Random.NextInt(_allTargets.Count)];
    }

    Entity PickSorted(Vector3 ours)
    {
        _comparer.SourcePosition = ours;
        _comparer.FarthestFirst = FilterCriteria == FilterCriteriaType.Farthest;
        // Sorts in place the list that Btm hands out, after the comparer has been given this bot's
        // position and direction of order.
        Btm.VincibleCharacterPositions.Sort(_compare);
        var tries = 0;
        foreach (var (entity, position) in Btm.VincibleCharacterPositions)
        {
            // A path can't be shorter than the straight line, so an enemy beyond the limit is
            // skipped without a path search and without using up a try. Otherwise the far ones,
            // which come first when sorting by farthest, could use up all tries.
            if (entity == OurEntity || IsTeammate(entity) || Vector3.Distance(ours, position) > MaxPathLength)
                continue;
            // The first enemy that passes wins, so the order is that of straight-line distance.
            // With a limit of 10, an enemy 4 away by a path of 15 is passed over for one 7 away by
            // a path of 9.
            if (IsNearEnough(ours, position))
                return entity;
            if (++tries >= TryPickTargetMaxTries)
                break;
        }
        return Entity.Null;
    }

    /// <summary>
    /// An enemy to which no path is found is not near enough; a path of exactly MaxPathLength still
    /// is.
    /// </summary>
    bool IsNearEnough(Vector3 ours, Vector3 position) =>
        Btm.Pathfinder.TryGetPathLength(ours, position, out var length) && length <= MaxPathLength;
}

/// <summary>
/// Also fails for a target that is no longer among the characters at all.
/// </summary>
public sealed class IsTargetVincible : ConditionalBase
{
    public SharedEntity Target = new();

    protected override TaskStatus DoTaskUpdate() =>
        Result(Btm.VincibleCharacterPositionsAsDictionary.ContainsKey(Target.Value));
}

/// <summary>Chooses the item with the shortest path to it.</summary>
public sealed class SearchingPickUp : ConditionalBase
{
    public float MaxPathLength = 10;
    public SharedEntity target = new();

    protected override TaskStatus DoTaskUpdate()
    {
        if (!TryGetOurPosition(out var ours))
            return TaskStatus.Failure;
        var found = default(Entity?);
        var length = 0f;
        // Goes through dispensers, so the target is a dispenser's entity. The number of candidates
        // is not limited here, unlike in PotentialEnemyTarget.
        foreach (var (entity, position) in Btm.DispenserPositions)
            if (Btm.Pathfinder.IsBetterTarget(MaxPathLength, ours, found, length, position, true, out var newLength))
            {
                found = entity;
                length = newLength;
            }
        if (found is not { } best)
            return TaskStatus.Failure;
        target.Value = best;
        return TaskStatus.Success;
    }
}

public sealed class RaceNextCheckpoint : ActionBase
{
    public SharedEntity target = new();

    protected override TaskStatus DoTaskUpdate()
    {
        // Fails for a bot that has no checkpoint assigned.
        if (!Btm.RaceCheckpoints.TryGetValue(OurEntity, out var checkpoint))
            return TaskStatus.Failure;
        target.Value = checkpoint;
        return TaskStatus.Success;
    }
}
