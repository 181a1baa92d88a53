using System.Diagnostics;

namespace Kestro.Tests;

/// <summary>Damages valid data by flipped bits, cut ends, repeated parts, wild lengths and noise. Each run of the tests
/// does the same damage.</summary>
static class Mutations
{
    /// <summary>Gives damaged copies of the data to a reader. It may refuse them, but must not throw, hang or take too
    /// much memory.</summary>
    public static void Feed(byte[] good, int count, Action<byte[]> read, long memoryLimit = 256 << 20)
    {
        var random = new Random(7);
        var watch = Stopwatch.StartNew();
        var slowest = TimeSpan.Zero;
        for (var i = 0; i < count; i++)
        {
            var input = Mutate(good, random);
            var before = watch.Elapsed;
            var allocated = GC.GetAllocatedBytesForCurrentThread();
            read(input);
            allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
            Assert.True(allocated <= memoryLimit, $"Input {i} of {input.Length} bytes cost {allocated} bytes.");
            if (watch.Elapsed - before > slowest)
                slowest = watch.Elapsed - before;
        }
        Assert.InRange(slowest.TotalSeconds, 0, 30);
    }

    static byte[] Mutate(byte[] good, Random random)
    {
        var bytes = good.ToArray();
        switch (random.Next(5))
        {
            case 0:
                return bytes[..random.Next(bytes.Length)];
            case 1:
                return [.. bytes[..random.Next(bytes.Length)], .. bytes[random.Next(bytes.Length)..]];
            case 2:
                random.NextBytes(bytes.AsSpan(random.Next(bytes.Length)));
                return bytes;
            case 3 when bytes.Length > 4:
                BitConverter.TryWriteBytes(
                    bytes.AsSpan(random.Next(bytes.Length - 4)),
                    random.Next(3) switch
                    {
                        0 => -1,
                        1 => int.MaxValue,
                        _ => random.Next(),
                    }
                );
                return bytes;
            default:
                for (var flips = random.Next(1, 9); flips > 0 && bytes.Length > 0; flips--)
                    bytes[random.Next(bytes.Length)] ^= (byte)(1 << random.Next(8));
                return bytes;
        }
    }
}
