/*
 * Records a knockout as a synced flag and an unsynced tick.
 */
namespace Pexa.Common.Character;

[Sync, RollsBack]
public struct Knockout : IComponent
{
    [Sync]
    public bool IsKnockedOut;
    public NetworkTick Tick;
}
