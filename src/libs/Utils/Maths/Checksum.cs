/*
 * Computes Fletcher-16 checksums; the second sum adds up the first, so the order of the bytes
 * matters.
 */
namespace Kestro.Maths;

public static class Checksum
{
    public static ushort Fletcher16(byte[] data) => Fletcher16(data, 0, data.Length);

    public static ushort Fletcher16(byte[] data, int offset, int count)
    {
        var (sum1, sum2) = (0, 0);
        for (var i = offset; i < offset + count; i++)
        {
            sum1 = (sum1 + data[i]) % 255;
            sum2 = (sum2 + sum1) % 255;
        }
        // The bytes 1 and 2 give the sums 3 and 4, packed as 0x0403.
        return (ushort)(sum2 << 8 | sum1);
    }
}
