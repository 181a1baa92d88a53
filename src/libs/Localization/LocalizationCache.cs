/*
 * Turns lists of language texts into bytes for a cache file and back again. FileCache supplies the
 * file handling and the search and relies on this class for the key and the two conversions, which
 * must keep the same field order.
 */
using Google.Protobuf;
using Kestro.Bundles.FileCache;

namespace Kestro.Localization;

public sealed record LocalizationItem(string Alias, LocaleString Value);

/// <summary>Language table in a cache file, from which single texts are read. The texts have no sections.</summary>
public sealed class LocalizationCache(string cacheFolder, string name, Func<string> getActualVersion)
    : FileCache<LocalizationItem, string>(cacheFolder, name, blockSizeBytes: 4, getActualVersion, bufferSize: 16384)
{
    protected override string GetId(LocalizationItem item) => item.Alias;

    protected override void Serialize(List<LocalizationItem> items, byte[] buffer, ref int length)
    {
        // The stream wraps the given buffer and can't grow, so a list that needs more room makes
        // the writer throw.
        using var writer = new BinaryWriter(new MemoryStream(buffer));
        writer.Write(items.Count);
        foreach (var item in items)
        {
            var message = item.Value.ToByteArray();
            writer.Write(item.Alias);
            // The length goes first because a byte array is written without one. Alias "ok" with a
            // message of 3 bytes takes 3 + 4 + 3 = 10 bytes.
            writer.Write(message.Length);
            writer.Write(message);
        }
        // Position gives the bytes written; the stream's Length would be that of the whole buffer.
        length = (int)writer.BaseStream.Position;
    }

    protected override void Deserialize(byte[] buffer, int length, List<LocalizationItem> items)
    {
        using var reader = new BinaryReader(new MemoryStream(buffer, 0, length));
        for (var remaining = reader.ReadInt32(); remaining > 0; remaining--)
        {
            var alias = reader.ReadString();
            var message = new byte[reader.ReadInt32()];
            reader.BaseStream.ReadExactly(message);
            items.Add(new LocalizationItem(alias, LocaleString.Parser.ParseFrom(message)));
        }
    }
}
