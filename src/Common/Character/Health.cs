/*
 * Stores hit points and derives death from them, at 0 or below.
 */
namespace Pexa.Common.Character;

[Sync]
public struct Health : IComponent
{
    [Sync(Quantization = 1000)]
    public float Hp;

    public readonly bool IsDead => Hp <= 0;
}
