using System.Numerics;
using System.Text;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;

namespace Engine.Audio;

/// <summary>Knows all sounds and mixes those that play. A sound device asks for samples with <see cref="Mix"/> from a thread
/// of its own; without one, <see cref="Advance"/> lets time pass.</summary>
public sealed class SoundMixer
{
    const float FadeSeconds = 0.25f;

    readonly Dictionary<string, SoundEvent> events = [];
    readonly Dictionary<Hash128, SoundEvent> byId = [];
    readonly List<EventInstance> playing = [];
    readonly bool[] muted = new bool[3];
    readonly Dictionary<string, float> globals = [];
    readonly Dictionary<string, string> globalLabels = [];
    readonly float[] groups = [1, 1, 1],
        ducks = [1, 1, 1];
    readonly Lock gate = new();
    readonly Random random = new(7);
    float[] scratch = [];

    public IReadOnlyCollection<string> Paths => events.Keys;
    public float Volume { get; set; } = 1;
    public bool Paused { get; set; }

    /// <summary>Where the ear is, and which way is right of it.</summary>
    public Vector3 Listener { get; set; }
    public Vector3 ListenerRight { get; set; } = Vector3.UnitX;

    /// <summary>Distances are measured from here when set: from the hero, not from the camera.</summary>
    public Vector3? AttenuationFrom { get; set; }

    /// <summary>Reads the recipes of <c>sounds</c>: each file is a group of sounds, "hero.json" holds "hero/jump".</summary>
    public void Load(ContentFolder content)
    {
        foreach (var file in content.Names("sounds", "*.json"))
            LoadBank(
                Path.GetFileNameWithoutExtension(file),
                Encoding.UTF8.GetBytes(content.ReadText($"sounds/{file}")),
                content.PathOf($"sounds/{file}")
            );
    }

    /// <summary>One such file, from wherever it came. A later sound of the same path takes the place of the earlier.</summary>
    public void LoadBank(string bank, ReadOnlySpan<byte> bytes, string? file = null)
    {
        var recipes = new AuthoredJson().Parse<Dictionary<string, SoundRecipe>>(
            Encoding.UTF8.GetString(bytes),
            file ?? bank
        );
        foreach (var (sound, recipe) in recipes)
        foreach (var (name, parameter) in recipe.Parameters.Where(entry => entry.Value.Like != null).ToArray())
            recipe.Parameters[name] =
                recipes.GetValueOrDefault(parameter.Like!)?.Parameters.GetValueOrDefault(name)
                ?? throw new ContentException(
                    $"{file ?? bank}: '{sound}' takes its '{name}' from '{parameter.Like}', which has none."
                );

        // Samples are made beside the game, so that nothing waits for them when it first sounds.
        var all = recipes.Select(entry => Add($"{bank}/{entry.Key}", entry.Value)).ToArray();
        Task.Run(() =>
        {
            foreach (var one in all)
                one.MakeSamples();
        });
    }

    public SoundEvent Add(string path, SoundRecipe recipe) =>
        events[path] = byId[Hash128.Of(path)] = new SoundEvent(path, recipe);

    public SoundEvent? Find(string path) => events.GetValueOrDefault(path);

    /// <summary>A new copy of a sound, not yet started; null when there is no such sound, which is told once.</summary>
    public EventInstance? Create(string path)
    {
        if (events.TryGetValue(path, out var found))
            return new EventInstance(this, found);
        Log.Once(LogLevel.Warning, $"There is no sound '{path}'.{Nearest.Hint(path, events.Keys)}");
        return null;
    }

    /// <summary>The same by the hash of its path, as authored references hold it.</summary>
    public EventInstance? Create(Hash128 id) =>
        Create(byId.TryGetValue(id, out var found) ? found.Path : id.ToString());

    /// <summary>Plays a sound once.</summary>
    public void Play(string path, Vector3? position = null, float volume = 1) => Play(Create(path), position, volume);

    public void Play(Hash128 id, Vector3? position = null, float volume = 1) => Play(Create(id), position, volume);

    static void Play(EventInstance? instance, Vector3? position, float volume)
    {
        if (instance == null)
            return;
        instance.Position = position;
        instance.Volume = volume;
        instance.Start();
    }

    public float this[SoundGroup group]
    {
        get => groups[(int)group];
        set => groups[(int)group] = Math.Clamp(value, 0, 1);
    }

    /// <summary>Silences a group, or lets it be heard again, without touching the volume that the player chose.</summary>
    public void Mute(SoundGroup group, bool isMuted) => muted[(int)group] = isMuted;

    /// <summary>A parameter that all sounds which have it follow.</summary>
    public void SetGlobalParameter(string name, float value)
    {
        lock (gate)
            globals[name] = value;
    }

    /// <summary>The same for a parameter whose values have names; a sound that lacks this name keeps its own value.</summary>
    public void SetGlobalParameter(string name, string label)
    {
        lock (gate)
            globalLabels[name] = label;
    }

    float? GlobalValue(ParameterDescription parameter)
    {
        if (globalLabels.TryGetValue(parameter.Name, out var label))
            for (var i = 0; i < parameter.Labels.Count; i++)
                if (parameter.Labels[i] == label)
                    return i;
        return globals.TryGetValue(parameter.Name, out var value) ? value : null;
    }

    public void StopAll()
    {
        lock (gate)
            foreach (var instance in playing)
                instance.State = PlaybackState.Stopping;
    }

    internal void Start(EventInstance instance)
    {
        // Made here and not on the device's thread, which must not wait.
        var samples = instance.Description.SamplesFor(instance.Values);
        var tune = instance.Description.Tune;
        lock (gate)
        {
            if (!playing.Contains(instance))
                playing.Add(instance);
            instance.Samples = samples;
            instance.Tune = tune;
            instance.Values.CopyTo(instance.Heard, 0);
            instance.Place = 0;
            instance.Fade = 1;
            instance.State = PlaybackState.Starting;
            instance.Varied = 1 + (random.NextSingle() * 2 - 1) * instance.Description.Recipe.Vary;
            (instance.Left, instance.Right, _) = Target(instance);
        }
    }

    internal void Stop(EventInstance instance, bool fade)
    {
        lock (gate)
        {
            if (instance.State == PlaybackState.Stopped)
                return;
            instance.State = fade ? PlaybackState.Stopping : PlaybackState.Stopped;
            if (!fade)
                playing.Remove(instance);
        }
    }

    /// <summary>Fills a stretch of stereo samples (left, right, left, ...).</summary>
    public void Mix(Span<float> output)
    {
        output.Clear();
        lock (gate)
        {
            if (Paused)
                return;
            for (var i = playing.Count - 1; i >= 0; i--)
                if (!playing[i].Paused && !Mix(playing[i], output))
                    End(i);
            Duck();
        }
        // Rounds off what is too loud instead of cutting it.
        foreach (ref var sample in output)
            sample = sample is > -0.6f and < 0.6f
                ? sample
                : MathF.Sign(sample) * (0.6f + 0.4f * MathF.Tanh((MathF.Abs(sample) - 0.6f) / 0.4f));
    }

    /// <summary>Lets time pass without a device.</summary>
    public void Advance(float seconds)
    {
        lock (gate)
        {
            if (Paused)
                return;
            for (var i = playing.Count - 1; i >= 0; i--)
            {
                var instance = playing[i];
                if (instance.Paused)
                    continue;
                var ends = instance.State == PlaybackState.Stopping && (instance.Fade -= seconds / FadeSeconds) <= 0;
                if (instance.State == PlaybackState.Starting)
                    instance.State = PlaybackState.Playing;
                instance.Seek(seconds);
                instance.Place += seconds * Synthesizer.Rate * Target(instance).pitch;
                if (ends || !instance.Description.Recipe.Loop && instance.Place >= instance.Samples.Length)
                    End(i);
            }
        }
    }

    void End(int index)
    {
        playing[index].State = PlaybackState.Stopped;
        playing.RemoveAt(index);
    }

    void Duck()
    {
        ducks.AsSpan().Fill(1);
        foreach (var instance in playing)
        foreach (var (group, volume) in instance.Description.Recipe.Ducks)
            ducks[(int)group] = Math.Min(ducks[(int)group], 1 + (volume - 1) * instance.Fade);
    }

    bool Mix(EventInstance instance, Span<float> output)
    {
        var samples = instance.Samples;
        var loop = instance.Description.Recipe.Loop;
        if (samples.Length < 2 && instance.Tune == null)
            return loop && instance.State != PlaybackState.Stopping;
        if (instance.State == PlaybackState.Starting)
            instance.State = PlaybackState.Playing;
        instance.Seek(output.Length / 2f / Synthesizer.Rate);
        var (left, right, pitch) = Target(instance);
        var frames = output.Length / 2;
        // Volumes glide to their new values, or every change would click.
        var leftStep = (left - instance.Left) / frames;
        var rightStep = (right - instance.Right) / frames;
        var fadeStep = instance.State == PlaybackState.Stopping ? 1 / (FadeSeconds * Synthesizer.Rate) : 0;
        var stretch = instance.Tune == null ? [] : StretchOf(instance, (int)(frames * pitch) + 3);
        var start = Math.Floor(instance.Place);
        for (var i = 0; i < frames; i++)
        {
            float first,
                second;
            if (instance.Tune != null)
            {
                var at = (int)(instance.Place - start);
                var share = (float)(instance.Place - start - at);
                first = stretch[at * 2] + (stretch[at * 2 + 2] - stretch[at * 2]) * share;
                second = stretch[at * 2 + 1] + (stretch[at * 2 + 3] - stretch[at * 2 + 1]) * share;
            }
            else
            {
                var at = (int)instance.Place;
                if (at >= samples.Length)
                {
                    if (!loop)
                        return false;
                    instance.Place %= samples.Length;
                    at = (int)instance.Place;
                }
                var next =
                    at + 1 < samples.Length ? (int)samples[at + 1]
                    : loop ? samples[0]
                    : 0;
                first = second = (samples[at] + (next - samples[at]) * (float)(instance.Place - at)) / short.MaxValue;
            }
            output[i * 2] += first * instance.Fade * (instance.Left += leftStep);
            output[i * 2 + 1] += second * instance.Fade * (instance.Right += rightStep);
            instance.Place += pitch;
            if ((instance.Fade -= fadeStep) <= 0)
                return false;
        }
        return true;
    }

    /// <summary>What a tune plays next, in stereo. Good until the next call.</summary>
    Span<float> StretchOf(EventInstance instance, int samples)
    {
        if (scratch.Length < samples * 2)
            scratch = new float[samples * 2];
        var stretch = scratch.AsSpan(0, samples * 2);
        stretch.Clear();
        instance.Place %= instance.Tune!.Length;
        instance.Tune.Mix((int)instance.Place, stretch);
        return stretch;
    }

    (float left, float right, float pitch) Target(EventInstance instance)
    {
        var recipe = instance.Description.Recipe;
        var volume = muted[(int)recipe.Group]
            ? 0
            : instance.Volume * recipe.Volume * Volume * groups[(int)recipe.Group] * ducks[(int)recipe.Group];
        var pitch = instance.Pitch * instance.Varied;
        for (var i = 0; i < instance.Values.Length; i++)
        {
            var parameter = instance.Description.Parameters[i];
            var value = GlobalValue(parameter) ?? instance.Heard[i];
            var share = Math.Clamp(
                (value - parameter.Minimum) / Math.Max(1e-6f, parameter.Maximum - parameter.Minimum),
                0,
                1
            );
            var effect = recipe.Parameters[parameter.Name];
            volume *= effect.Volume[0] + (effect.Volume[^1] - effect.Volume[0]) * share;
            pitch *= effect.Pitch[0] + (effect.Pitch[^1] - effect.Pitch[0]) * share;
        }
        if (instance.Position is not { } place)
            return (volume, volume, pitch);
        var (near, far) = (recipe.Distance[0], recipe.Distance[^1]);
        var away = Vector3.Distance(place, AttenuationFrom ?? Listener);
        var heard = Math.Clamp((far - away) / Math.Max(0.01f, far - near), 0, 1);
        volume *= heard * heard;
        var way = place - Listener;
        var side = way.LengthSquared() < 0.25f ? 0 : Vector3.Dot(Vector3.Normalize(way), ListenerRight) * 0.7f;
        var (left, right) = EndlessTune.Sides(side);
        return (volume * left, volume * right, pitch);
    }
}
