using Engine.Audio;
using Engine.Hosting;
using Raylib_cs;

namespace Engine.Desktop;

/// <summary>Plays the sound of a mixer. Without a sound card the game is silent, and the mixer is only told how time
/// passes.</summary>
public sealed unsafe class SoundDevice : IFrameStep, IDisposable
{
    const int Frames = 1024;

    readonly SoundMixer mixer;
    readonly AudioStream stream;
    readonly Thread? feeder;
    volatile bool ends;

    public SoundDevice(SoundMixer mixer)
    {
        this.mixer = mixer;
        if (HasCard())
            Raylib.InitAudioDevice();
        if (!Raylib.IsAudioDeviceReady())
        {
            Log.Info("There is no sound device: the game is silent.");
            return;
        }
        Raylib.SetAudioStreamBufferSizeDefault(Frames);
        stream = Raylib.LoadAudioStream(Synthesizer.Rate, 32, 2);
        Raylib.PlayAudioStream(stream);
        feeder = new Thread(Feed)
        {
            IsBackground = true,
            Name = "Sound",
            Priority = ThreadPriority.AboveNormal,
        };
        feeder.Start();
    }

    /// <summary>Returns whether there may be a sound card. Without one, the system's sound library would print many
    /// errors.</summary>
    static bool HasCard() =>
        !OperatingSystem.IsLinux()
        || Directory.Exists("/dev/snd")
        || Environment.GetEnvironmentVariable("PULSE_SERVER") != null
        || File.Exists(Path.Combine(Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "/", "pulse/native"));

    public bool IsSilent => feeder == null;

    public void Frame(in FrameTime time)
    {
        if (IsSilent)
            mixer.Advance(time.UnscaledDelta);
    }

    void Feed()
    {
        var buffer = new float[Frames * 2];
        while (!ends)
        {
            if (!Raylib.IsAudioStreamProcessed(stream))
            {
                Thread.Sleep(3);
                continue;
            }
            mixer.Mix(buffer);
            fixed (float* start = buffer)
                Raylib.UpdateAudioStream(stream, start, Frames);
        }
    }

    public void Dispose()
    {
        ends = true;
        feeder?.Join();
        if (!IsSilent)
            Raylib.UnloadAudioStream(stream);
        if (Raylib.IsAudioDeviceReady())
            Raylib.CloseAudioDevice();
    }
}
