/*
 * Turns the bytes of a stream into protobuf messages, one frame per call of Read. The header byte
 * decides how the length is stored and whether the body passes through Unpack; either way the
 * plain bytes end up in _resultMemoryStream and are parsed from there. The streams and the small
 * buffer are reused by the next call.
 */
using System.IO.Compression;

namespace Carrow;

/// <summary>Reads envelopes from frames. Use it on one thread only. Its buffers grow with the received data, not with
/// the announced length of a frame.</summary>
public sealed class PacketDecoder(
    int initialBufferCapacity,
    int copyBufferSize,
    int maxPacketSize = CarrowConfig.LargestInput
)
{
    static readonly MessageParser<ServerToClient> Answers = ServerToClient.Parser.WithDiscardUnknownFields(true);

    readonly MemoryStream _resultMemoryStream = new(initialBufferCapacity),
        _compressMemoryStream = new(initialBufferCapacity);
    readonly byte[] _tempBuffer = new byte[copyBufferSize];

    /// <summary>Waits for a complete frame and returns its envelope.</summary>
    public ServerToClient Read(Stream input) => Read(input, Answers);

    public T Read<T>(Stream input, MessageParser<T> parser)
        where T : IMessage<T>
    {
        var header = StreamUtils.ReadByte(input, _tempBuffer);
        if (!PacketHeader.IsValid(header))
            throw new InvalidOperationException("Invalid header received");
        // A tiny frame stores its length in one byte, so at most 255; otherwise four bytes follow,
        // lowest first.
        var length = PacketHeader.IsTiny(header)
            ? StreamUtils.ReadByte(input, _tempBuffer)
            : StreamUtils.ReadInt32LE(input, _tempBuffer);
        // Four bytes can also form a negative number. A length equal to maxPacketSize is still
        // accepted.
        if (length < 0 || length > maxPacketSize)
            throw new InvalidOperationException($"Invalid packet length received: {length}");

        _resultMemoryStream.SetLength(0);
        if (PacketHeader.IsCompressed(header))
            Unpack(input, length);
        else
            StreamUtils.Copy(input, length, _resultMemoryStream, _tempBuffer);
        // The internal buffer is usually longer than the content and may hold bytes of earlier
        // frames, so the span ends at Length.
        return parser.ParseFrom(_resultMemoryStream.GetBuffer().AsSpan(0, (int)_resultMemoryStream.Length));
    }

    void Unpack(Stream input, int length)
    {
        _compressMemoryStream.SetLength(0);
        StreamUtils.Copy(input, length, _compressMemoryStream, _tempBuffer);
        // Copying left the position at the end, where decompression would find no data.
        _compressMemoryStream.Position = 0;
        using var deflate = new DeflateStream(_compressMemoryStream, CompressionMode.Decompress, leaveOpen: true);
        // The check in Read covers only the compressed length, so the limit is passed again for
        // the unpacked bytes.
        StreamUtils.FullCopy(deflate, _resultMemoryStream, _tempBuffer, maxPacketSize);
    }
}
