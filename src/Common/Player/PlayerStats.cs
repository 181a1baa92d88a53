/*
 * Keeps the score of one player: plain counters, fight counters by kind of attack, and collections
 * keyed by pickup or tick. The kill, knockout and hit methods pass a tally of one to Count, which
 * spreads it over the totals; their multi variants go to CountOnce, which accepts a tick only
 * once. Both take collections by reference, so that one created on first use ends up in the field.
 * As this is a struct, callers must change the stored value in place: on a copy, plain counters
 * and newly created collections would be lost.
 */
namespace Pexa.Common.Player;

/// <summary>Statistics of a player in the match. Collections are created when they are first needed.</summary>
public struct PlayerStats : IComponent
{
    public long PlayerId;
    public bool IsWinner;

    /// <summary>Rank of the player's team, from 1; 0 if the player left before the round was ranked.</summary>
    public int Place;
    public float TimeRemainingBeforePassed;
    public int EmojiUsageCount;
    public int TauntUsageCount;
    public int ZiplinesUsageCount;
    public int PullUpsUsageCount;
    public int MegaKnockouts;
    public int MegaKnockoutKills;
    public int RangedWeaponUsageCount;
    /// <summary>
    /// Total over all kinds of attack. The four tallies below can overlap, since one hit may carry
    /// several flags, so their sum need not equal this total.
    /// </summary>
    public FightCounters BaseFightCounters;
    public FightCounters MeleePickupFightCounters;
    public FightCounters HandFightCounters;
    public FightCounters EnvironmentFightCounters;
    public FightCounters FlyAttacksFightCounters;
    /// <summary>
    /// Keys are the fromPickup values. Fights by hand are left out, so the values can add up to
    /// less than BaseFightCounters.
    /// </summary>
    public Dictionary<int, int>? KillsByPickup,
        KnockoutsByPickup,
        HitsByPickup;

    // Ticks in which several characters were killed, knocked out or hit at once.
    public HashSet<NetworkTick>? MultipleKills,
        MultipleKnockouts,
        MultipleHits;
    public HashSet<NetworkTick>? MultipleKillsWithMeleePickup,
        MultipleKnockoutsWithMeleePickup,
        MultipleHitsWithMeleePickup;
    public HashSet<NetworkTick>? MultipleKillsWithHands,
        MultipleKnockoutsWithHands,
        MultipleHitsWithHands;
    /// <summary>
    /// Counts ticks, not victims: however many characters are hit at once, a tick adds 1 to one
    /// pickup at most.
    /// </summary>
    public Dictionary<int, int>? MultiKillsByPickup,
        MultiKnockoutsByPickup,
        MultiHitsByPickup;
    public HashSet<int>? UniqueCollectedPickups;

    public void IncrementKills(int fromPickup, bool isMelee, bool isHand, bool isEnvironmentKill, bool isFlyAttack) =>
        Count(
            new FightCounters { Kills = 1 },
            ref KillsByPickup,
            fromPickup,
            isMelee,
            isHand,
            isEnvironmentKill,
            isFlyAttack
        );

    public void IncrementKnockouts(
        int fromPickup,
        bool isMelee,
        bool isHand,
        bool isEnvironmentKnockout,
        bool isFlyAttack
    ) =>
        Count(
            new FightCounters { Knockouts = 1 },
            ref KnockoutsByPickup,
            fromPickup,
            isMelee,
            isHand,
            isEnvironmentKnockout,
            isFlyAttack
        );

    public void IncrementHits(int fromPickup, bool isMelee, bool isHand, bool isEnvironmentHit, bool isFlyAttack) =>
        Count(
            new FightCounters { Hits = 1 },
            ref HitsByPickup,
            fromPickup,
            isMelee,
            isHand,
            isEnvironmentHit,
            isFlyAttack
        );

    /// <summary>
    /// Leaves the fight counters alone. The single kills reach them only through IncrementKills.
    /// </summary>
    public void IncrementMultiKills(NetworkTick tick, int fromPickup, bool isMelee, bool isHand) =>
        CountOnce(
            tick,
            ref MultipleKills,
            ref MultipleKillsWithMeleePickup,
            ref MultipleKillsWithHands,
            ref MultiKillsByPickup,
            fromPickup,
            isMelee,
            isHand
        );

    public void IncrementMultiKnockouts(NetworkTick tick, int fromPickup, bool isMelee, bool isHand) =>
        CountOnce(
            tick,
            ref MultipleKnockouts,
            ref MultipleKnockoutsWithMeleePickup,
            ref MultipleKnockoutsWithHands,
            ref MultiKnockoutsByPickup,
            fromPickup,
            isMelee,
            isHand
        );

    public void IncrementMultiHits(NetworkTick tick, int fromPickup, bool isMelee, bool isHand) =>
        CountOnce(
            tick,
            ref MultipleHits,
            ref MultipleHitsWithMeleePickup,
            ref MultipleHitsWithHands,
            ref MultiHitsByPickup,
            fromPickup,
            isMelee,
            isHand
        );

    /// <summary>
    /// Collecting the same item again changes nothing, because the set holds each id once.
    /// </summary>
    public void CollectPickups(int itemId) => (UniqueCollectedPickups ??= new(4)).Add(itemId);

    /// <summary>Resets all statistics. The player's id, and whether they won, stay.</summary>
    public void Reset()
    {
        // Fields are reset one by one, so a new statistic must be added here too or it carries
        // over.
        Place = 0;
        TimeRemainingBeforePassed = 0;
        EmojiUsageCount = TauntUsageCount = ZiplinesUsageCount = PullUpsUsageCount = 0;
        MegaKnockouts = MegaKnockoutKills = RangedWeaponUsageCount = 0;
        BaseFightCounters.Reset();
        MeleePickupFightCounters.Reset();
        HandFightCounters.Reset();
        EnvironmentFightCounters.Reset();
        FlyAttacksFightCounters.Reset();
        // Collections are emptied, not dropped, so they can be filled again without being created
        // anew; those not yet created stay null. An earlier copy of this struct refers to the same
        // collections and loses their contents as well.
        KillsByPickup?.Clear();
        KnockoutsByPickup?.Clear();
        HitsByPickup?.Clear();
        MultipleKills?.Clear();
        MultipleKnockouts?.Clear();
        MultipleHits?.Clear();
        MultipleKillsWithMeleePickup?.Clear();
        MultipleKnockoutsWithMeleePickup?.Clear();
        MultipleHitsWithMeleePickup?.Clear();
        MultipleKillsWithHands?.Clear();
        MultipleKnockoutsWithHands?.Clear();
        MultipleHitsWithHands?.Clear();
        MultiKillsByPickup?.Clear();
        MultiKnockoutsByPickup?.Clear();
        MultiHitsByPickup?.Clear();
        UniqueCollectedPickups?.Clear();
    }

    /// <summary>
    /// Adds the tally to the total and to each kind whose flag is set. A kill with melee pickup 7
    /// and no other flag raises Kills by 1 in BaseFightCounters and MeleePickupFightCounters, and
    /// KillsByPickup[7] by 1.
    /// </summary>
    void Count(
        in FightCounters counters,
        ref Dictionary<int, int>? byPickup,
        int fromPickup,
        bool isMelee,
        bool isHand,
        bool isEnvironment,
        bool isFlyAttack
    )
    {
        BaseFightCounters.Add(counters);
        if (isEnvironment)
            EnvironmentFightCounters.Add(counters);
        if (isMelee)
            MeleePickupFightCounters.Add(counters);
        if (isFlyAttack)
            FlyAttacksFightCounters.Add(counters);
        // Only the hand flag keeps a fight out of the pickup counts. An environment kill without
        // it is still counted under its fromPickup.
        if (isHand)
            HandFightCounters.Add(counters);
        else
            Increment(ref byPickup, fromPickup);
    }

    static void CountOnce(
        NetworkTick tick,
        ref HashSet<NetworkTick>? ticks,
        ref HashSet<NetworkTick>? withMelee,
        ref HashSet<NetworkTick>? withHands,
        ref Dictionary<int, int>? byPickup,
        int fromPickup,
        bool isMelee,
        bool isHand
    )
    {
        // Add returns false for a known tick, so the first call for a tick decides how it is
        // attributed. If tick 100 comes with pickup 7 and then with pickup 9, only 7 is counted.
        if (!(ticks ??= new(4)).Add(tick))
            return;
        if (isMelee)
            (withMelee ??= new(4)).Add(tick);
        if (isHand)
            (withHands ??= new(4)).Add(tick);
        else
            Increment(ref byPickup, fromPickup);
    }

    static void Increment(ref Dictionary<int, int>? counts, int key)
    {
        counts ??= new(4);
        // A missing key reads as 0, so the first count stores 1.
        counts[key] = counts.GetValueOrDefault(key) + 1;
    }
}
