/*
 * Holds one animation parameter as MessagePack stores it: the integer keys fix the order type,
 * value, name.
 */
using MessagePack;

namespace Pexa.Common.LocoStateMachine.Serialization;

[MessagePackObject]
public readonly struct AnimationParameterData(int type, float value, string? name)
{
    [Key(0)]
    public int Type => type;

    [Key(1)]
    public float Value => value;

    [Key(2)]
    public string? Name => name;
}
