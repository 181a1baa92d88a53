using System.Numerics;
using System.Runtime.CompilerServices;
using Engine.Entities;

namespace Engine.Netcode;

/// <summary>Converts between a world's entities and the ids that all machines know.</summary>
public interface IEntityNames
{
    /// <summary>Returns an empty id for the null entity, and for an entity that only this world has.</summary>
    ReplicaId NameOf(Entity entity);

    /// <summary>Returns null if this world has no such entity.</summary>
    Entity Find(ReplicaId name);
}

public sealed partial class WordLayout
{
    /// <summary>The bits of −0. It equals 0, so it would never be sent, and the two sides would go on from different
    /// bits: the next number would arrive with the wrong sign.</summary>
    const int NegativeZero = int.MinValue;

    public void Capture<T>(T value, Span<int> words, IEntityNames names)
        where T : struct => Capture(ref Bytes(ref value), words, names);

    /// <summary>Writes the replicated fields of a value, and leaves the others as they are.</summary>
    public void Apply<T>(ReadOnlySpan<int> words, ref T value, IEntityNames names)
        where T : struct => Apply(words, ref Bytes(ref value), names);

    ref byte Bytes<T>(ref T value)
    {
        if (typeof(T) != Type)
            throw new ArgumentException($"This is the layout of {Type.Name}, not of {typeof(T).Name}.");
        return ref Unsafe.As<T, byte>(ref value);
    }

    internal void Capture(ref byte value, Span<int> words, IEntityNames names)
    {
        foreach (var field in fields)
        {
            ref var target = ref Unsafe.Add(ref value, field.Offset);
            var first = field.Word;
            switch (field.Kind)
            {
                case FieldKind.Bool:
                    words[first] = target != 0 ? 1 : 0;
                    break;
                case FieldKind.Byte:
                    words[first] = target;
                    break;
                case FieldKind.SByte:
                    words[first] = (sbyte)target;
                    break;
                case FieldKind.UShort:
                    words[first] = Part<ushort>(ref target);
                    break;
                case FieldKind.Short:
                    words[first] = Part<short>(ref target);
                    break;
                case FieldKind.Int or FieldKind.Long or FieldKind.Float:
                    for (var i = 0; i < field.Words; i++)
                        words[first + i] = Part<int>(ref target, i);
                    if (field.IsRounded)
                        words.Slice(first, field.Words).Replace(NegativeZero, 0);
                    break;
                case FieldKind.Quantized:
                    for (var i = 0; i < field.Words; i++)
                        words[first + i] = Quantize(Part<float>(ref target, i), field.Factor);
                    break;
                case FieldKind.Entity:
                    var name = names.NameOf(Part<Entity>(ref target));
                    words[first] = name.Id;
                    words[first + 1] = (int)name.SpawnTick.Raw;
                    break;
                case FieldKind.Text:
                    TextWords.Capture(ref target, field.Capacity, words.Slice(first, field.Words));
                    break;
            }
        }
    }

    internal void Apply(ReadOnlySpan<int> words, ref byte value, IEntityNames names)
    {
        foreach (var field in fields)
        {
            ref var target = ref Unsafe.Add(ref value, field.Offset);
            var word = words[field.Word];
            switch (field.Kind)
            {
                case FieldKind.Bool:
                    Part<bool>(ref target) = word != 0;
                    break;
                case FieldKind.Byte or FieldKind.SByte:
                    target = (byte)word;
                    break;
                case FieldKind.UShort or FieldKind.Short:
                    Part<short>(ref target) = (short)word;
                    break;
                case FieldKind.Int or FieldKind.Long or FieldKind.Float:
                    for (var i = 0; i < field.Words; i++)
                        Part<int>(ref target, i) = words[field.Word + i];
                    break;
                case FieldKind.Quantized:
                    ApplyQuantized(field, words, ref target);
                    break;
                case FieldKind.Entity:
                    var spawnTick = NetworkTick.FromRaw((uint)words[field.Word + 1]);
                    Part<Entity>(ref target) = word == 0 ? Entity.Null : names.Find(new ReplicaId(word, spawnTick));
                    break;
                case FieldKind.Text:
                    TextWords.Apply(words.Slice(field.Word, field.Words), ref target, field.Capacity);
                    break;
            }
        }
    }

    static void ApplyQuantized(WordField field, ReadOnlySpan<int> words, ref byte target)
    {
        var step = 1f / field.Factor;
        for (var i = 0; i < field.Words; i++)
        {
            var word = words[field.Word + i];
            Part<float>(ref target, i) =
                field.MayBeInfinite && word == int.MinValue ? float.PositiveInfinity : word * step;
        }

        if (!field.IsRotation)
            return;

        ref var rotation = ref Part<Quaternion>(ref target);
        var square =
            rotation.X * rotation.X + rotation.Y * rotation.Y + rotation.Z * rotation.Z + rotation.W * rotation.W;
        rotation = square == 0 ? Quaternion.Identity : rotation * (1 / MathF.Sqrt(square));
    }

    /// <summary>Rounds to the nearest whole number, and halves to the even one. Values that are too large become the
    /// end of the range. Both infinities become the lowest number, and NaN becomes 0.</summary>
    static int Quantize(float value, int factor)
    {
        var scaled = value * factor;
        return float.IsPositiveInfinity(scaled) ? int.MinValue : (int)MathF.Round(scaled);
    }

    static ref T Part<T>(ref byte target, int index = 0) => ref Unsafe.Add(ref Unsafe.As<byte, T>(ref target), index);
}
