using System.Buffers.Binary;
using System.Runtime.InteropServices;
using Engine.Hosting;

namespace Engine.Audio;

/// <summary>Writes the sound of a mixer to a WAV file, in place of a sound card. It follows the time of the game, so a
/// run in even steps always gives the same file.</summary>
public sealed class SoundRecording : IFrameStep, IDisposable
{
    const int HeaderBytes = 44;
    const int BytesPerFrame = 4;

    readonly SoundMixer mixer;
    readonly FileStream file;
    float[] mixed = [];
    short[] written = [];
    double secondsLeft;

    public SoundRecording(SoundMixer mixer, string path)
    {
        this.mixer = mixer;
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        file = File.Create(path);
        WriteHeader();
    }

    public void Frame(in FrameTime time)
    {
        secondsLeft += time.UnscaledDelta;
        var samples = 2 * (int)Math.Round(secondsLeft * Synthesizer.Rate);
        secondsLeft -= samples / 2.0 / Synthesizer.Rate;
        if (mixed.Length < samples)
        {
            mixed = new float[samples];
            written = new short[samples];
        }
        mixer.Mix(mixed.AsSpan(0, samples));
        for (var i = 0; i < samples; i++)
            written[i] = (short)MathF.Round(mixed[i] * short.MaxValue);
        file.Write(MemoryMarshal.AsBytes(written.AsSpan(0, samples)));
    }

    /// <summary>Writes the first bytes of the file, which name its format and length.</summary>
    void WriteHeader()
    {
        var header = new byte[HeaderBytes];
        var bytes = (int)Math.Max(0, file.Length - HeaderBytes);
        "RIFF"u8.CopyTo(header);
        BinaryPrimitives.WriteInt32LittleEndian(header.AsSpan(4), HeaderBytes - 8 + bytes);
        "WAVEfmt "u8.CopyTo(header.AsSpan(8));
        BinaryPrimitives.WriteInt32LittleEndian(header.AsSpan(16), 16); // bytes of the format that follows
        BinaryPrimitives.WriteInt16LittleEndian(header.AsSpan(20), 1); // whole numbers
        BinaryPrimitives.WriteInt16LittleEndian(header.AsSpan(22), 2); // left and right
        BinaryPrimitives.WriteInt32LittleEndian(header.AsSpan(24), Synthesizer.Rate);
        BinaryPrimitives.WriteInt32LittleEndian(header.AsSpan(28), Synthesizer.Rate * BytesPerFrame);
        BinaryPrimitives.WriteInt16LittleEndian(header.AsSpan(32), BytesPerFrame);
        BinaryPrimitives.WriteInt16LittleEndian(header.AsSpan(34), 16); // bits of a sample
        "data"u8.CopyTo(header.AsSpan(36));
        BinaryPrimitives.WriteInt32LittleEndian(header.AsSpan(40), bytes);
        file.Position = 0;
        file.Write(header);
    }

    public void Dispose()
    {
        WriteHeader();
        file.Dispose();
    }
}
