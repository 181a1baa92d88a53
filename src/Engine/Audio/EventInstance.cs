using System.Numerics;

namespace Engine.Audio;

public enum PlaybackState
{
    Playing = 0,
    Sustaining = 1,
    Stopped = 2,
    Starting = 3,
    Stopping = 4,
}

/// <summary>An instance of a sound. It is created, gets its parameters, and is started, moved, stopped and released.
/// All that also works without a sound device.</summary>
public sealed class EventInstance
{
    readonly SoundMixer mixer;
    internal readonly float[] Values;

    /// <summary>The current values of the parameters, which move gradually towards <see cref="Values"/>.</summary>
    internal readonly float[] Heard;
    internal short[] Samples = [];

    /// <summary>The tune that is playing, or ready to; null for other sounds, and once it has ended.</summary>
    internal EndlessTune? Tune;

    /// <summary>Another tune in step with which this one plays, and one that does so with it. Either may take over at any
    /// time.</summary>
    internal EventInstance? Leader,
        Follower;
    internal double SamplePosition;
    internal float Left,
        Right,
        Clarity,
        Fade,
        Varied = 1,
        Strength = 1;

    /// <summary>The last sample, without the high notes that have been lost on the way.</summary>
    internal float Muffled;

    /// <summary>How many samples later the left ear hears it than the right one, or if negative the right one, and the last
    /// sample that came there.</summary>
    internal int Late;
    internal float Shadowed;

    /// <summary>Whether louder sounds of the same kind, which started together with it, are heard instead.</summary>
    internal bool IsDrowned;

    internal EventInstance(SoundMixer mixer, SoundEvent description)
    {
        this.mixer = mixer;
        Description = description;
        Values = [.. description.Parameters.Select(parameter => parameter.Default)];
        Heard = new float[Values.Length];
    }

    public SoundEvent Description { get; }
    public PlaybackState State { get; internal set; } = PlaybackState.Stopped;
    public float Volume { get; set; } = 1;
    public float Pitch { get; set; } = 1;
    public bool Paused { get; set; }

    /// <summary>Where the sound comes from; null for a sound without a position, which comes from all
    /// around.</summary>
    public Vector3? Position { get; set; }

    /// <summary>Plays the sound from the beginning, even if it is already playing.</summary>
    /// <param name="delay">Seconds until it is heard.</param>
    public void Start(float delay = 0) => mixer.Start(this, delay);

    /// <summary>Starts a tune in step with another one that has the same sections.</summary>
    public void StartWith(EventInstance other)
    {
        Leader = other;
        other.Follower = this;
        Start();
    }

    public void Stop(bool allowFadeOut = true) => mixer.Stop(this, allowFadeOut);

    /// <summary>Tells that the instance is no longer needed. A loop fades out; other sounds play to their
    /// end.</summary>
    public void Release()
    {
        if (Description.Recipe.Loop)
            Stop();
    }

    public float GetParameter(string name) => Description.IndexOf(name) is >= 0 and var index ? Values[index] : 0;

    public bool SetParameter(string name, float value) => Set(Description.IndexOf(name), value);

    public bool SetParameter(ParameterId id, float value) => Set(Description.IndexOf(id), value);

    /// <summary>Sets a parameter whose values have names. False when the sound has no such parameter or name.</summary>
    public bool SetParameter(string name, string label)
    {
        var index = Description.IndexOf(name);
        for (var i = 0; index >= 0 && i < Description.Parameters[index].Labels.Count; i++)
            if (Description.Parameters[index].Labels[i] == label)
                return Set(index, i);
        return false;
    }

    internal void Seek(float seconds)
    {
        for (var i = 0; i < Values.Length; i++)
        {
            var parameter = Description.Parameters[i];
            var seek = Description.Recipe.Parameters[parameter.Name].Seek;
            var step = seek > 0 ? (parameter.Maximum - parameter.Minimum) * seconds / seek : float.MaxValue;
            Heard[i] += Math.Clamp(Values[i] - Heard[i], -step, step);
        }
    }

    bool Set(int index, float value)
    {
        if (index < 0)
            return false;
        Values[index] = Math.Clamp(value, Description.Parameters[index].Minimum, Description.Parameters[index].Maximum);
        return true;
    }
}
