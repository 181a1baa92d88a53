/*
 * Turns a player message into a record by allocating one buffer of the record's fixed size and
 * filling it in place. Lists have a fixed number of slots, so they are all filled in the same way:
 * FittingCount limits the values to the slots, these are copied in order, and the remaining slots
 * are emptied so that no old content survives.
 */
using System.Runtime.InteropServices;
using Google.Protobuf;
using Kestro.Records;

namespace Pexa.Meta.State;

/// <summary>Copies protobuf messages into records of the player's state. Methods named <c>FillX</c> and
/// <c>FillEmptyX</c> are generated for each record and list in <c>Player.layout</c>. They replace the whole old
/// content, treat null as empty, and cut off what doesn't fit.</summary>
public static partial class PlayerConverter
{
    public static Player Convert(pexaDTO.Player? player)
    {
        var record = new Player(0, new ByteBuffer(Player.SizeOf()));
        FillPlayer(record, player);
        return record;
    }

    public static void FillSettings(PlayerSettings fb, IEnumerable<KeyValuePair<string, string>>? dto)
    {
        var pairs = dto?.ToList() ?? [];
        var count = FittingCount(pairs.Count, fb.SettingsLength, "Settings");
        // Walks over the slots, not the pairs. With 3 pairs and 10 slots, slots 3 to 9 get a
        // default pair, whose null key and value clear them.
        for (var i = 0; i < fb.SettingsLength; i++)
            FillStorageElement(fb.Settings(i), i < count ? pairs[i] : default);
    }

    public static void FillStorageElement(StorageElement fb, KeyValuePair<string, string> dto)
    {
        FillValue(fb, dto.Value);
        FillKey(fb, dto.Key);
    }

    /// <summary>
    /// The delta is itself a serialized message within the order. Empty bytes parse to a message
    /// with default values; malformed bytes throw.
    /// </summary>
    static void FillDelta(Order fb, ByteString dto) => FillPexaOrder(fb.Delta, pexaDTO.PexaOrder.Parser.ParseFrom(dto));

    /// <summary>
    /// The record has no null here, so a missing counter becomes 0, and DtoConverter turns 0 back
    /// into null.
    /// </summary>
    static void FillNicknameChangeCounter(PlayerCounters fb, int? dto) => fb.NicknameChangeCounter = dto ?? 0;

    static void FillList<T, TDto>(RecordList<T> slots, IReadOnlyList<TDto?>? dto, string name, Action<T, TDto?> fill)
        where T : struct, IRecord<T>
        where TDto : class
    {
        var count = FittingCount(dto?.Count ?? 0, slots.Count, name);
        for (var i = 0; i < slots.Count; i++)
            fill(slots[i], i < count ? dto![i] : null);
    }

    static void FillList(ScalarList<int> slots, IReadOnlyList<int>? dto, string name) =>
        FillSpan(slots.Span, dto?.ToArray(), PlayerStateConstants.EMPTY_ID, name);

    /// <summary>
    /// Both types are 16 bits wide, so the text is written straight into the slots. A text that
    /// fills all of them has no '\0' at its end.
    /// </summary>
    static void FillList(ScalarList<ushort> units, string? dto, string name) =>
        FillSpan(MemoryMarshal.Cast<ushort, char>(units.Span), dto.AsSpan(), '\0', name);

    static void FillList(ScalarList<byte> bytes, ByteString? dto, string name) =>
        FillSpan(bytes.Span, (dto ?? ByteString.Empty).Span, (byte)0, name);

    static void FillSpan<T>(Span<T> slots, ReadOnlySpan<T> values, T empty, string name)
    {
        // With 8 slots, 5 values leave slots 5 to 7 to be filled with the empty value; of 12
        // values the first 8 are copied and nothing is left to fill.
        var count = FittingCount(values.Length, slots.Length, name);
        values[..count].CopyTo(slots);
        slots[count..].Fill(empty);
    }

    static int FittingCount(int count, int capacity, string name)
    {
        if (count > capacity)
            Log.Error($"Resize flat buffer collection. Property name {name}");
        return Math.Min(count, capacity);
    }
}
