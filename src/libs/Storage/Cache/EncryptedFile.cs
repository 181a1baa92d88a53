using System.Buffers.Binary;
using System.Runtime.InteropServices;

namespace Kestro.Bundles.FileCache.Utils;

/// <summary>File of equally sized, encrypted blocks that can be read independently. It disposes the stream.</summary>
public sealed class EncryptedFile : IDisposable
{
    const int Word = sizeof(uint);

    readonly FileStream _stream;
    readonly int _blockSizeBytes;
    readonly long _seed;

    public EncryptedFile(FileStream stream, int blockSizeBytes, long seed)
    {
        CheckBlockSize(blockSizeBytes);
        _stream = stream;
        _blockSizeBytes = blockSizeBytes;
        _seed = seed;
    }

    internal static void CheckBlockSize(int size)
    {
        if (size < 1 || size % Word != 0)
            throw new ArgumentException($"Unsupported block size of {size}, only multiples of 4 are supported");
    }

    /// <summary>Reads blocks and returns how many complete ones there were.</summary>
    public int Read(byte[] buffer, long firstBlock, int blockCount)
    {
        _stream.Position = firstBlock * _blockSizeBytes;
        var target = buffer.AsSpan(0, blockCount * _blockSizeBytes);
        var read = _stream.ReadAtLeast(target, target.Length, throwOnEndOfStream: false) / _blockSizeBytes;
        Scramble(target[..(read * _blockSizeBytes)], firstBlock);
        return read;
    }

    /// <summary>Writes blocks at the current position. The caller's array is encrypted in place.</summary>
    public void Write(byte[] data, int blockCount)
    {
        if (data.Length % _blockSizeBytes != 0)
            throw new ArgumentException(
                $"Input data array of length {data.Length} is not supported -- only multiples of {_blockSizeBytes} are allowed"
            );
        var blocks = data.AsSpan(0, blockCount * _blockSizeBytes);
        Scramble(blocks, _stream.Position / _blockSizeBytes);
        _stream.Write(blocks);
    }

    void Scramble(Span<byte> blocks, long firstBlock)
    {
        var position = firstBlock * (_blockSizeBytes / Word);
        foreach (ref var word in MemoryMarshal.Cast<byte, uint>(blocks))
        {
            var noise = HashRNG.MakeValue(position++, _seed);
            word ^= BitConverter.IsLittleEndian ? noise : BinaryPrimitives.ReverseEndianness(noise);
        }
    }

    public void Dispose() => _stream.Dispose();
}
