namespace Carrow;

/// <summary>Reads exact numbers of bytes from streams through the caller's buffer. Throws if the stream ends too
/// early.</summary>
public static class StreamUtils
{
    public static byte ReadByte(Stream input, byte[] tempCopyBuffer)
    {
        if (input.Read(tempCopyBuffer, 0, 1) == 0)
            throw new EndOfStreamException();
        return tempCopyBuffer[0];
    }

    public static int ReadInt32LE(Stream input, byte[] tempCopyBuffer)
    {
        var value = 0;
        for (var shift = 0; shift < 32; shift += 8)
            value |= ReadByte(input, tempCopyBuffer) << shift;
        return value;
    }

    public static void WriteInt32LE(Stream output, int value)
    {
        for (var shift = 0; shift < 32; shift += 8)
            output.WriteByte((byte)(value >> shift));
    }

    public static void Copy(Stream input, int inLength, Stream output, byte[] tempCopyBuffer)
    {
        while (inLength > 0)
        {
            var read = input.Read(tempCopyBuffer, 0, Math.Min(tempCopyBuffer.Length, inLength));
            if (read == 0)
                throw new EndOfStreamException();
            output.Write(tempCopyBuffer, 0, read);
            inLength -= read;
        }
    }

    /// <summary>Copies the rest of a stream. Throws beyond the limit, since a small compressed body may unpack to a
    /// huge one.</summary>
    public static void FullCopy(Stream input, Stream output, byte[] tempCopyBuffer, long limit = long.MaxValue)
    {
        for (int read; (read = input.Read(tempCopyBuffer, 0, tempCopyBuffer.Length)) > 0; limit -= read)
        {
            if (read > limit)
                throw new InvalidDataException("Packet is too big once it is unpacked");
            output.Write(tempCopyBuffer, 0, read);
        }
    }
}
