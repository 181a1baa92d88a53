using System.Diagnostics;

namespace Kestro.Tests;

/// <summary>Damages good data in many ways: flipped bits, cut ends, repeated parts, wild lengths, noise. The same ways each time.</summary>
static class Mutations
{
    /// <summary>Feeds them to a reader, which may refuse but neither throw nor hang nor eat the memory.</summary>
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
