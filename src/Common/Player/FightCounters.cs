namespace Pexa.Common.Player;

public struct FightCounters
{
    public int Kills;
    public int Knockouts;
    public int Hits;

    public void Reset() => this = default;
}
