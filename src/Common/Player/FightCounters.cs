/*
 * Tallies kills, knockouts and hits; Add sums another tally field by field and Reset zeroes all
 * three.
 */
namespace Pexa.Common.Player;

public struct FightCounters
{
    public int Kills;
    public int Knockouts;
    public int Hits;

    public void Add(in FightCounters other)
    {
        Kills += other.Kills;
        Knockouts += other.Knockouts;
        Hits += other.Hits;
    }

    public void Reset() => this = default;
}
