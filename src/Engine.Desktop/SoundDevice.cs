using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Audio;
using Engine.Hosting;
using SDL;
using static SDL.SDL3;

namespace Engine.Desktop;

/// <summary>Plays the sound of a mixer on the card that the player has chosen in the system, also when that changes.
/// Without a card the game is silent, and the mixer is only told how time passes.</summary>
public sealed unsafe class SoundDevice : IFrameStep, IDisposable
{
    const int Frames = 1024;
    const float SecondsBetweenLooks = 2;
    static readonly TimeSpan LongestTry = TimeSpan.FromSeconds(1);

    readonly SoundMixer mixer;
    readonly float[] buffer = new float[Frames * 2];
    GCHandle self;
    SDL_AudioStream* stream;
    float sinceLook;

    public SoundDevice(SoundMixer mixer)
    {
        this.mixer = mixer;
        self = GCHandle.Alloc(this);
        Open();
        if (stream == null)
            Log.Info("There is no sound device: the game is silent.");
    }

    void Open()
    {
        var started = Stopwatch.GetTimestamp();
        if (SDL_GetCurrentAudioDriver() == null)
            SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        if (!HasCard())
            return;
        var format = new SDL_AudioSpec
        {
            format = SDL_AudioFormat.SDL_AUDIO_F32LE,
            channels = 2,
            freq = Synthesizer.Rate,
        };
        stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Feed, GCHandle.ToIntPtr(self));
        mixer.IsLive = stream != null;
        SDL_ResumeAudioStreamDevice(stream);
        // Where a part of the sound system is missing, the game stands still in each try, and none succeeds.
        if (stream == null && Stopwatch.GetElapsedTime(started) > LongestTry)
            sinceLook = float.NegativeInfinity;
    }

    /// <summary>Lets go of a sound server that has ended. It is found again only once the sound library has started anew,
    /// with the same driver: while the server is away, another one would keep the card from it.</summary>
    void Close()
    {
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, SDL_GetCurrentAudioDriver());
        SDL_DestroyAudioStream(stream);
        stream = null;
        mixer.IsLive = false;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    static bool HasDevices()
    {
        using var devices = SDL_GetAudioPlaybackDevices();
        return devices?.Count > 0;
    }

    /// <summary>Returns whether there may be a sound card. One of the systems names a card also where there is none, and
    /// would print many errors.</summary>
    static bool HasCard() =>
        SDL_GetCurrentAudioDriver() != "alsa"
        || (Directory.Exists("/dev/snd") && Directory.EnumerateFiles("/dev/snd", "pcm*p").Any());

    /// <summary>Called by a thread of the sound library when it needs more.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Feed(nint device, SDL_AudioStream* stream, int missingBytes, int totalBytes)
    {
        var sound = (SoundDevice)GCHandle.FromIntPtr(device).Target!;
        fixed (float* start = sound.buffer)
            for (; missingBytes > 0; missingBytes -= sound.buffer.Length * sizeof(float))
            {
                sound.mixer.Mix(sound.buffer);
                SDL_PutAudioStreamData(stream, (nint)start, sound.buffer.Length * sizeof(float));
            }
    }

    public void Frame(in FrameTime time)
    {
        if (stream == null)
            mixer.Advance(time.UnscaledDelta);
        if ((sinceLook += time.UnscaledDelta) < SecondsBetweenLooks)
            return;
        sinceLook = 0;
        if (stream != null && HasDevices())
            return;
        if (stream != null)
            Close();
        Open();
    }

    public void Dispose()
    {
        SDL_DestroyAudioStream(stream);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        self.Free();
    }
}
