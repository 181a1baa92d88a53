/*
 * Checks a FileCache that keeps its entries in texts.index and texts.data and asks a source for
 * them when the files don't serve. Texts is a small cache with its own byte format and a coarse
 * hash. Open starts one over 120 entries and counts in _asked how often the source was called, and
 * HasAll then looks up every entry.
 */
using System.Text;
using Engine.Hosting;
using Kestro.Bundles.FileCache;

namespace Kestro.Tests;

public sealed class FileCacheTests : IDisposable
{
    readonly Sandbox _box = new();
    int _asked;

    public void Dispose() => _box.Dispose();

    sealed class Texts(string folder, string version)
        : FileCache<(string Key, string Text), string>(folder, "texts", 4, () => version, 4096)
    {
        protected override string GetId((string Key, string Text) item) => item.Key;

        /// <summary>All ids of equal length get the same hash, so many share a group.</summary>
        protected override int HashOf(string id) => id.Length;

        protected override void Serialize(List<(string Key, string Text)> items, byte[] buffer, ref int length)
        {
            // A stream over a given array can't grow, so a group too big for the buffer throws.
            // The count goes first because Deserialize needs it to know when to stop.
            using var writer = new BinaryWriter(new MemoryStream(buffer), Encoding.UTF8);
            writer.Write(items.Count);
            foreach (var (key, text) in items)
            {
                writer.Write(key);
                writer.Write(text);
            }
            length = (int)writer.BaseStream.Position;
        }

        protected override void Deserialize(byte[] buffer, int length, List<(string Key, string Text)> items)
        {
            // The buffer can be longer than its content, so reading is limited to the length that
            // Serialize reported.
            using var reader = new BinaryReader(new MemoryStream(buffer, 0, length), Encoding.UTF8);
            for (var count = reader.ReadInt32(); count > 0; count--)
                items.Add((reader.ReadString(), reader.ReadString()));
        }
    }

    Texts Open(string version, string? folder = null)
    {
        var cache = new Texts(folder ?? _box.Folder, version);
        cache.Initialize(() =>
        {
            _asked++;
            return (Enumerable.Range(0, 120).Select(i => ($"key{i}", $"text {i}")), 120);
        });
        return cache;
    }

    static void HasAll(Texts cache)
    {
        for (var i = 0; i < 120; i++)
            Assert.True(cache.TryGet($"key{i}", out var item) && item.Text == $"text {i}");
        // "keyX" has the same length, and so the same hash, as key0 to key9 and must be told apart
        // by its id. No entry is as short as "key".
        Assert.False(cache.TryGet("key", out _) || cache.TryGet("keyX", out _));
    }

    [Fact]
    public void The_source_is_asked_once_a_version()
    {
        // The second number is the running total of calls: reopening version 1 adds none, and
        // version 2 adds one.
        foreach (var (version, times) in new[] { ("1", 1), ("1", 1), ("2", 2), ("2", 2) })
        {
            using var cache = Open(version);
            HasAll(cache);
            Assert.Equal(times, _asked);
        }
        // The strings would be readable here if the serialized bytes were stored as they are.
        Assert.DoesNotContain("text 1", File.ReadAllText(_box.PathOf("texts.data")));
        using var homeless = Open("1", _box.PathOf("missing"));
        HasAll(homeless);
    }

    [Fact]
    public void Damaged_files_are_made_anew_or_left_for_the_memory()
    {
        Open("1").Dispose();
        var index = File.ReadAllBytes(_box.PathOf("texts.index"));
        var data = File.ReadAllBytes(_box.PathOf("texts.data"));
        File.WriteAllBytes(_box.PathOf("texts.data"), data[..10]);
        using (var cache = Open("1"))
        {
            // The index is intact, so the cut data shows only at the first lookup. That one
            // misses, logs the error and removes the data file; later lookups find everything.
            Assert.False(cache.TryGet("key7", out _));
            HasAll(cache);
            Assert.Single(_box.Logged(LogLevel.Error));
            Assert.False(File.Exists(_box.PathOf("texts.data")));
        }
        Mutations.Feed(
            index,
            3_000,
            bytes =>
            {
                File.WriteAllBytes(_box.PathOf("texts.index"), bytes);
                // The data is written anew each round, since a round with a bad index may have
                // replaced or deleted it.
                File.WriteAllBytes(_box.PathOf("texts.data"), data);
                using var cache = Open("1");
                // As above, the first lookup may miss while the damage is discovered; only the
                // second has to succeed.
                cache.TryGet("key7", out _);
                Assert.True(cache.TryGet("key7", out var item) && item.Text == "text 7");
            }
        );
    }
}
