using System.IO.Compression;

namespace Carrow;

/// <summary>Writes envelopes as frames. A frame consists of a header byte, the length of the body in one or four bytes,
/// and the body, which is compressed if it is large. Use it on one thread only; its buffers are reused.</summary>
public sealed class PacketEncoder(long maxPacketSize, int initialBufferCapacity)
{
    /// <summary>Length of the longest header, which is written in front of the finished body.</summary>
    const int Headroom = 5;

    readonly MemoryStream _memoryStream = new(initialBufferCapacity);
    byte[] _plain = new byte[initialBufferCapacity];

    /// <summary>Writes the whole frame at once. Throws without writing anything if the envelope is too large.</summary>
    public void Write(IMessage packet, Stream output, int compressionThreshold)
    {
        var size = packet.CalculateSize();
        if (size > maxPacketSize)
            throw new InvalidOperationException($"Packet size is too big: {size}");
        var compressed = size >= compressionThreshold;
        var length = compressed ? Compress(packet, size) : Copy(packet, size);

        var tiny = length < 256;
        var start = tiny ? 3 : 0;
        _memoryStream.Position = start;
        _memoryStream.WriteByte(PacketHeader.Create(tiny, compressed));
        if (tiny)
            _memoryStream.WriteByte((byte)length);
        else
            StreamUtils.WriteInt32LE(_memoryStream, length);
        output.Write(_memoryStream.GetBuffer(), start, Headroom + length - start);
        output.Flush();
    }

    int Copy(IMessage packet, int size)
    {
        _memoryStream.SetLength(Headroom + size);
        packet.WriteTo(_memoryStream.GetBuffer().AsSpan(Headroom, size));
        return size;
    }

    int Compress(IMessage packet, int size)
    {
        if (_plain.Length < size)
            _plain = new byte[Math.Max(size, _plain.Length * 2)];
        packet.WriteTo(_plain.AsSpan(0, size));
        _memoryStream.SetLength(Headroom);
        _memoryStream.Position = Headroom;
        using (var deflate = new DeflateStream(_memoryStream, CompressionMode.Compress, leaveOpen: true))
            deflate.Write(_plain, 0, size);
        var length = (int)_memoryStream.Position - Headroom;
        return length <= maxPacketSize
            ? length
            : throw new InvalidOperationException($"Compressed packet size is too big: {length}");
    }
}
