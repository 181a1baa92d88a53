using System.Numerics;
using System.Text;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;

namespace Engine.Audio;

/// <summary>Knows all sounds, and mixes those that are playing. A sound device calls <see cref="Mix"/> from its own
/// thread. Without a device, <see cref="Advance"/> lets time pass.</summary>
public sealed class SoundMixer(int seed = 7)
{
    /// <summary>Seconds in which a stopped loop fades. Music takes longer, and ends under the first beats of what
    /// follows.</summary>
    const float FadeSeconds = 0.25f,
        MusicFadeSeconds = 0.6f;

    /// <summary>Seconds in which music mostly follows when its volume changes, when other sounds press it down, and when they
    /// let go. It comes back slowly, so that it doesn't pump when they do so again and again.</summary>
    const float MusicFollows = 0.1f,
        MusicFalls = 0.08f,
        MusicRises = 0.9f;

    /// <summary>Tunes play their climax a whole tone higher, and as much faster. Sounds that always have the same pitch are
    /// tuned to the music, and go with it.</summary>
    const float ClimaxPitch = 1.1225f;

    /// <summary>Seconds for which other effects stay behind one that presses them down. They come back all the while. What
    /// is no farther than so many metres is the player's own doing, and keeps its volume.</summary>
    const float PressSeconds = 0.3f,
        Reach = 1.5f;

    /// <summary>Nobody treads or strikes twice with the same strength. A sound whose pitch varies is weaker by up to so many
    /// times that share, and then duller too.</summary>
    const float Weakness = 3;

    /// <summary>Seconds after which a blow is mostly forgotten. Until then each further one is softer, or a fight in a crowd
    /// would be a blast.</summary>
    const float BlowSeconds = 0.45f;

    /// <summary>Of equal sounds that start within so many seconds, only the loudest few are heard. Otherwise they would
    /// add up to a blast.</summary>
    const float Together = 0.05f;
    const int MostTogether = 2;

    /// <summary>Sounds with a smaller volume on both sides together are not mixed.</summary>
    const float Faintest = 1e-4f;

    /// <summary>Sounds at this distance in metres from the listener come mostly from their own side.</summary>
    const float SideDistance = 1.2f;

    /// <summary>How far to its side a sound goes that is straight there: not all the way, since nothing is heard with one
    /// ear only.</summary>
    const float Sideways = 0.72f;

    /// <summary>What is at one side reaches the other ear up to so many samples later, and the head keeps off high notes:
    /// this share of each change gets past.</summary>
    const int EarDelay = 28;
    const float Shadow = 0.7f;

    /// <summary>What is behind the listener loses so much of its clarity, since ears point forwards.</summary>
    const float Behind = 0.35f;

    /// <summary>The walls hear more of what is far away than the listener does, but not more than so many times. That
    /// tells how far away it is.</summary>
    const float MostEcho = 3;

    /// <summary>What has no place of its own comes from all around. For that, a share of it is added on the left so many
    /// samples later, and taken away on the right. With a greater share, single notes would lean to one side.</summary>
    const int WideDelay = 669;
    const float Width = 0.2f;

    /// <summary>The walls of the stage, and the share of the difference between left and right that is added to
    /// it.</summary>
    const float StageSeconds = 0.35f,
        StageVolume = 0.08f,
        StageWidth = 0.15f;

    /// <summary>What is louder in the music is rounded off. As on tape, few peaks are then more than 12 dB over the average, so
    /// that the music is still full when turned down.</summary>
    const float LoudMusic = 0.25f;

    readonly Dictionary<string, SoundEvent> events = [];
    readonly Dictionary<Hash128, SoundEvent> byId = [];
    readonly List<EventInstance> playing = [];
    readonly bool[] muted = new bool[3];
    readonly Dictionary<string, float> globals = [];
    readonly Dictionary<string, string> globalLabels = [];
    readonly float[] groups = [1, 1, 1],
        ducks = [1, 1, 1];
    readonly Lock gate = new();

    /// <summary>The number of blows that have just been heard, where quieter and earlier ones count less.</summary>
    float recentBlows;
    readonly Random random = new(seed);
    readonly Room room = new(),
        stage = new();
    float[] scratch = [],
        musicScratch = [],
        wallScratch = [];

    public IReadOnlyCollection<string> Paths => events.Keys;
    public float Volume { get; set; } = 1;

    /// <summary>While paused, sounds pass unheard. If they waited, all would be heard at once afterwards.</summary>
    public bool Paused { get; set; }

    /// <summary>Whether a sound card calls <see cref="Mix"/>, and can't wait until a tune is computed. Otherwise a run always
    /// sounds the same.</summary>
    public bool IsLive { get; set; }

    /// <summary>Whether tunes are to turn to their strongest section.</summary>
    public bool IsClimax { get; set; }

    /// <summary>Position of the listener's ears.</summary>
    public Vector3 Listener { get; set; }

    /// <summary>The direction that is to the right of the listener.</summary>
    public Vector3 ListenerRight { get; set; } = Vector3.UnitX;

    /// <summary>When set, volumes depend on the distance to this point instead of the listener: to the hero, not to the
    /// camera.</summary>
    public Vector3? AttenuationFrom { get; set; }

    /// <summary>Reads the sounds of the folder <c>sounds</c>. Each file is a group: "hero.json" contains
    /// "hero/jump".</summary>
    public void Load(ContentFolder content)
    {
        foreach (var file in content.Names("sounds", "*.json"))
            LoadBank(
                Path.GetFileNameWithoutExtension(file),
                Encoding.UTF8.GetBytes(content.ReadText($"sounds/{file}")),
                content.PathOf($"sounds/{file}")
            );
    }

    /// <summary>Reads a group of sounds. A sound replaces an earlier one with the same path.</summary>
    public void LoadBank(string bank, ReadOnlySpan<byte> bytes, string? file = null)
    {
        var recipes = new AuthoredJson().Parse<Dictionary<string, SoundRecipe>>(
            Encoding.UTF8.GetString(bytes),
            file ?? bank
        );
        foreach (var (sound, recipe) in recipes)
            if (recipe.Mistake() is { } mistake)
                throw new ContentException($"{file ?? bank}: '{sound}' has a wrong number. {mistake}.");
        foreach (var (sound, recipe) in recipes)
        foreach (var (name, parameter) in recipe.Parameters.Where(entry => entry.Value.Like != null).ToArray())
            recipe.Parameters[name] =
                recipes.GetValueOrDefault(parameter.Like!)?.Parameters.GetValueOrDefault(name)
                ?? throw new ContentException(
                    $"{file ?? bank}: '{sound}' takes its '{name}' from '{parameter.Like}', which has none."
                );

        // Samples are computed in the background, so that the first time a sound is played, nothing has to wait for
        // them.
        var all = recipes.Select(entry => Add($"{bank}/{entry.Key}", entry.Value)).ToArray();
        Task.Run(() =>
        {
            foreach (var sound in all)
                sound.MakeSamples();
        });
    }

    public SoundEvent Add(string path, SoundRecipe recipe) =>
        events[path] = byId[Hash128.Of(path)] = new SoundEvent(path, recipe);

    public SoundEvent? Find(string path) => events.GetValueOrDefault(path);

    /// <summary>Creates an instance of a sound, which is not started yet. If there is no such sound, that is logged
    /// once, and the result is null.</summary>
    public EventInstance? Create(string path)
    {
        if (events.TryGetValue(path, out var found))
            return new EventInstance(this, found) { Tune = NewTune(found) };
        Log.Once(LogLevel.Warning, $"There is no sound '{path}'.{Nearest.Hint(path, events.Keys)}");
        return null;
    }

    /// <summary>Creates an instance by the hash of the sound's path, which authored data refers to.</summary>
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

    /// <summary>Mutes a group or makes it heard again. The volume that the player chose stays as it is.</summary>
    public void Mute(SoundGroup group, bool isMuted) => muted[(int)group] = isMuted;

    /// <summary>Sets a parameter for all sounds that have it.</summary>
    public void SetGlobalParameter(string name, float value)
    {
        lock (gate)
            globals[name] = value;
    }

    /// <summary>Sets a parameter whose values have names, for all sounds that have it. Sounds without this name keep
    /// their value.</summary>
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

    internal void Start(EventInstance instance, float delay)
    {
        // Samples may have to be computed. That is done here, because the device's thread must not wait.
        var samples = instance.Description.NextTake(instance.Values);
        lock (gate)
        {
            if (!playing.Contains(instance))
                playing.Add(instance);
            instance.Samples = samples;
            if (instance.State != PlaybackState.Stopped || instance.Tune == null)
                instance.Tune = NewTune(instance.Description);
            instance.Values.CopyTo(instance.Heard, 0);
            instance.SamplePosition = instance.Tune?.Start ?? -delay * Synthesizer.Rate;
            if (instance.Description.Recipe.OnBeat && playing.FindLast(IsMusic) is { } music)
                instance.SamplePosition = -music.Tune!.SamplesToBeat(music.SamplePosition);
            if (instance.Description.Recipe.Apart is > 0 and var apart)
                foreach (
                    var other in playing.Where(other => other != instance && other.Description == instance.Description)
                )
                    instance.SamplePosition = Math.Min(
                        instance.SamplePosition,
                        other.SamplePosition - apart * Synthesizer.Rate
                    );
            instance.Fade = 1;
            instance.State = PlaybackState.Starting;
            var recipe = instance.Description.Recipe;
            instance.Varied =
                recipe is { Vary: 0, Group: not SoundGroup.Music } && IsClimax && playing.Exists(IsInClimax)
                    ? ClimaxPitch
                    : 1 + (random.NextSingle() * 2 - 1) * recipe.Vary;
            instance.Strength = 1 - random.NextSingle() * Math.Min(recipe.Vary * Weakness, 0.5f);
            if (recipe.Ducks.ContainsKey(SoundGroup.Effects))
                instance.Strength /= MathF.Sqrt(1 + recentBlows);
            var target = Target(instance);
            instance.Left = target.left;
            instance.Right = target.right;
            instance.Clarity = target.clarity;
            instance.IsDrowned = false;
            if (recipe.Ducks.ContainsKey(SoundGroup.Effects))
                recentBlows += Share(instance);
            if (instance.Description.Recipe.Loop)
                return;
            instance.Late = (int)(
                EarDelay * (target.right - target.left) / Math.Max(Faintest, Math.Max(target.left, target.right))
            );
            DrownQuietest(instance);
        }
    }

    EndlessTune? NewTune(SoundEvent sound)
    {
        if (!sound.IsTune)
            return null;
        var tune = new EndlessTune(sound.Recipe, random);
        if (IsLive)
            tune.PrepareStart();
        return tune;
    }

    static bool IsMusic(EventInstance instance) =>
        instance is { Tune: not null, State: not PlaybackState.Stopping, Description.Recipe.Group: SoundGroup.Music };

    void ForgetBlows(float seconds) => recentBlows *= MathF.Exp(-seconds / BlowSeconds);

    /// <summary>Silences the quietest of the equal sounds that start together with this one, if they are too
    /// many.</summary>
    void DrownQuietest(EventInstance started)
    {
        var count = 0;
        EventInstance? quietest = null;
        foreach (var instance in playing)
        {
            var apart = Math.Abs(instance.SamplePosition - started.SamplePosition);
            if (
                instance.Description != started.Description
                || instance.IsDrowned
                || apart >= Together * Synthesizer.Rate
            )
                continue;
            count++;
            if (quietest == null || instance.Left + instance.Right < quietest.Left + quietest.Right)
                quietest = instance;
        }
        // Without places of their own, two would only be one sound that is twice as loud.
        if (count <= (quietest?.Position == null ? 1 : MostTogether))
            return;
        quietest!.IsDrowned = true;
        if (quietest.SamplePosition <= 0)
            quietest.Left = quietest.Right = 0;
    }

    internal void Stop(EventInstance instance, bool fade)
    {
        lock (gate)
        {
            if (instance.State == PlaybackState.Stopped)
                return;
            instance.State = PlaybackState.Stopping;
            if (!fade)
                End(playing.IndexOf(instance));
        }
    }

    /// <summary>Computes the next stereo samples: left and right in turn.</summary>
    public void Mix(Span<float> output)
    {
        output.Clear();
        if (Paused)
        {
            Advance(output.Length / 2f / Synthesizer.Rate);
            return;
        }
        lock (gate)
        {
            var atWalls = Cleared(ref wallScratch, output.Length);
            MixAll(output, atWalls, isMusic: false);
            var place = playing.FindLast(instance => instance.Description.Recipe.Room.Length == 2);
            room.Answer(
                output,
                atWalls,
                place?.Description.Recipe.Room[0] ?? 1,
                place?.Description.Recipe.Room[1] ?? 0
            );
            MixMusic(output);
            var seconds = output.Length / 2f / Synthesizer.Rate;
            Duck(seconds);
            ForgetBlows(seconds);
        }
        foreach (ref var sample in output)
            sample = Round(sample, 0.6f, 1);
    }

    /// <summary>Rounds off what is louder than a value, which sounds better than cutting it at the greatest
    /// one.</summary>
    static float Round(float sample, float loud, float greatest) =>
        MathF.Abs(sample) <= loud
            ? sample
            : MathF.CopySign(
                loud + (greatest - loud) * MathF.Tanh((MathF.Abs(sample) - loud) / (greatest - loud)),
                sample
            );

    /// <summary>Adds the music. It is played on a stage, wherever the listener is.</summary>
    void MixMusic(Span<float> output)
    {
        var music = Cleared(ref musicScratch, output.Length);
        MixAll(music, [], isMusic: true);
        stage.Answer(music, music, StageSeconds, StageVolume);
        for (var i = 0; i < output.Length; i += 2)
        {
            var side = (music[i] - music[i + 1]) * StageWidth;
            output[i] += Round(music[i] + side, LoudMusic, LoudMusic * 1.7f);
            output[i + 1] += Round(music[i + 1] - side, LoudMusic, LoudMusic * 1.7f);
        }
    }

    static Span<float> Cleared(ref float[] scratch, int length)
    {
        if (scratch.Length < length)
            scratch = new float[length];
        var samples = scratch.AsSpan(0, length);
        samples.Clear();
        return samples;
    }

    void MixAll(Span<float> output, Span<float> atWalls, bool isMusic)
    {
        for (var i = playing.Count - 1; i >= 0; i--)
            if (
                !playing[i].Paused
                && (playing[i].Description.Recipe.Group == SoundGroup.Music) == isMusic
                && !Mix(playing[i], output, atWalls)
            )
                End(i);
    }

    /// <summary>Lets time pass for all sounds when there is no device.</summary>
    public void Advance(float seconds)
    {
        lock (gate)
        {
            ForgetBlows(seconds);
            for (var i = playing.Count - 1; i >= 0; i--)
                if (!playing[i].Paused && !Pass(playing[i], seconds, Begin(playing[i], seconds).pitch))
                    End(i);
        }
    }

    /// <summary>Lets time pass for an instance that nobody hears. Returns false when it has ended.</summary>
    static bool Pass(EventInstance instance, float seconds, float pitch)
    {
        instance.SamplePosition += seconds * Synthesizer.Rate * pitch;
        var hasFaded =
            instance.State == PlaybackState.Stopping && (instance.Fade -= seconds / FadeSecondsOf(instance)) <= 0;
        return !hasFaded && (instance.Description.Recipe.Loop || instance.SamplePosition < instance.Samples.Length);
    }

    static float FadeSecondsOf(EventInstance instance) =>
        instance.Description.Recipe.Group == SoundGroup.Music ? MusicFadeSeconds : FadeSeconds;

    /// <summary>Prepares an instance for the next seconds, and returns what <see cref="Target"/> says for their
    /// end.</summary>
    (float left, float right, float pitch, float clarity, float reach) Begin(EventInstance instance, float seconds)
    {
        if (instance.State == PlaybackState.Starting)
            instance.State = PlaybackState.Playing;
        instance.Seek(seconds);
        return Target(instance);
    }

    void End(int index)
    {
        playing[index].State = PlaybackState.Stopped;
        playing[index].Tune = null;
        playing.RemoveAt(index);
    }

    /// <summary>Lowers the volume of groups while sounds play that ask for it, as far as those are heard themselves. Since
    /// music comes back slowly, it sets out in the second half of a sound, which is mostly a last note and its echo.
    /// Otherwise there would be a hole after it.</summary>
    void Duck(float seconds)
    {
        ref var music = ref ducks[(int)SoundGroup.Music];
        var before = music;
        ducks.AsSpan().Fill(1);
        foreach (var instance in playing)
        foreach (var (group, volume) in instance.Description.Recipe.Ducks)
        {
            if (instance.SamplePosition < 0)
                continue;
            var recipe = instance.Description.Recipe;
            var share = Share(instance) * instance.Fade;
            if (group == SoundGroup.Effects)
                share *= Math.Max(0, 1 - (float)instance.SamplePosition / (PressSeconds * Synthesizer.Rate));
            else if (!recipe.Loop && instance.SamplePosition >= instance.Samples.Length / 2)
                share = 0;
            ducks[(int)group] = Math.Min(ducks[(int)group], 1 + (volume - 1) * share);
        }
        music = before + (music - before) * Math.Min(1, seconds / (music < before ? MusicFalls : MusicRises));
    }

    /// <summary>How much of a sound's full volume is heard: less if it is far away.</summary>
    float Share(EventInstance instance)
    {
        var recipe = instance.Description.Recipe;
        var full = 2 * recipe.Volume * Volume * groups[(int)recipe.Group];
        return Math.Min(1, (instance.Left + instance.Right) / Math.Max(Faintest, full));
    }

    /// <summary>Adds the samples of an instance to the output. Returns false when it has ended.</summary>
    /// <param name="atWalls">What the walls hear of it is added here, unless this is empty.</param>
    bool Mix(EventInstance instance, Span<float> output, Span<float> atWalls)
    {
        var samples = instance.Samples;
        var loop = instance.Description.Recipe.Loop;
        if (samples.Length < 2 && instance.Tune == null)
            return loop && instance.State != PlaybackState.Stopping;
        var frames = output.Length / 2;
        var seconds = (float)frames / Synthesizer.Rate;
        if (instance.Leader is { Tune: not null } leader)
            instance.SamplePosition = leader.SamplePosition;
        var isNew = instance.State == PlaybackState.Starting;
        var (left, right, pitch, clarity, reach) = Begin(instance, seconds);
        if (instance.SamplePosition < 0)
        {
            var goesOn = Pass(instance, seconds, 1);
            instance.SamplePosition = Math.Min(0, instance.SamplePosition);
            return goesOn;
        }
        var isHeard = Math.Max(left + right, instance.Left + instance.Right) >= Faintest;
        var samplesAhead = (int)(frames * pitch) + 3;
        if (instance.Tune != null && !Prepare(instance, samplesAhead, isHeard) && isHeard)
        {
            // A tune waits for its first tones. One that is to be heard again goes on, and then comes back gradually.
            if (isNew)
            {
                instance.State = PlaybackState.Starting;
                return true;
            }
            isHeard = false;
            instance.Left = instance.Right = 0;
        }
        if (!isHeard)
            return Pass(instance, seconds, pitch);
        // Volumes change gradually over these samples, since a jump would be heard as a click.
        var share = 1f;
        if (instance.Description.Recipe.Group == SoundGroup.Music)
            share = Math.Min(1, seconds / MusicFollows);
        var leftStep = (left - instance.Left) * share / frames;
        var rightStep = (right - instance.Right) * share / frames;
        var clarityStep = (clarity - instance.Clarity) / frames;
        var fadeStep = instance.State == PlaybackState.Stopping ? 1 / (FadeSecondsOf(instance) * Synthesizer.Rate) : 0;
        var tuneSamples = instance.Tune == null ? [] : TuneSamples(instance, samplesAhead);
        var start = Math.Floor(instance.SamplePosition);
        for (var i = 0; i < frames; i++)
        {
            float first,
                second;
            if (instance.Tune != null)
            {
                var index = (int)(instance.SamplePosition - start);
                var rest = (float)(instance.SamplePosition - start - index);
                first = tuneSamples[index * 2] + (tuneSamples[index * 2 + 2] - tuneSamples[index * 2]) * rest;
                second = tuneSamples[index * 2 + 1] + (tuneSamples[index * 2 + 3] - tuneSamples[index * 2 + 1]) * rest;
            }
            else
            {
                var index = (int)instance.SamplePosition;
                if (index >= samples.Length)
                {
                    if (!loop)
                        return false;
                    instance.SamplePosition %= samples.Length;
                    index = (int)instance.SamplePosition;
                }
                var next =
                    index + 1 < samples.Length ? (int)samples[index + 1]
                    : loop ? samples[0]
                    : 0;
                var sample =
                    (samples[index] + (next - samples[index]) * (float)(instance.SamplePosition - index))
                    / short.MaxValue;
                clarity = instance.Clarity += clarityStep;
                first = second = instance.Muffled += (sample - instance.Muffled) * clarity;
                var late = Math.Abs(instance.Late);
                if (late > 0)
                {
                    var far = index < late ? 0 : (float)samples[index - late] / short.MaxValue;
                    far = instance.Shadowed += (far - instance.Shadowed) * clarity * Shadow;
                    (first, second) = instance.Late > 0 ? (far, second) : (first, far);
                }
                if (instance.Position == null && !loop && index >= WideDelay)
                {
                    var echo = samples[index - WideDelay] * Width / short.MaxValue;
                    first += echo;
                    second -= echo;
                }
            }
            first *= instance.Fade * (instance.Left += leftStep);
            second *= instance.Fade * (instance.Right += rightStep);
            output[i * 2] += first;
            output[i * 2 + 1] += second;
            if (atWalls.Length > 0)
            {
                atWalls[i * 2] += first * reach;
                atWalls[i * 2 + 1] += second * reach;
            }
            instance.SamplePosition += pitch;
            if ((instance.Fade -= fadeStep) <= 0)
                return false;
        }
        return true;
    }

    /// <summary>Lets the tones of a tune be computed in time. Returns whether those of the next samples are there.</summary>
    bool Prepare(EventInstance instance, int samples, bool isHeard)
    {
        var partner = instance.Leader ?? instance.Follower;
        var mayTakeOver = partner is { State: PlaybackState.Playing } && partner.Left + partner.Right >= Faintest;
        if (isHeard || mayTakeOver)
            return instance.Tune!.Prepare((int)instance.SamplePosition, samples, canWait: isHeard && !IsLive);
        instance.Tune!.Forget();
        return false;
    }

    /// <summary>Returns the next stereo samples of a tune. They are valid until the next call.</summary>
    Span<float> TuneSamples(EventInstance instance, int samples)
    {
        if (scratch.Length < samples * 2)
            scratch = new float[samples * 2];
        var tuneSamples = scratch.AsSpan(0, samples * 2);
        tuneSamples.Clear();
        var tune = instance.Tune!;
        instance.SamplePosition %= tune.Length;
        var position = (int)instance.SamplePosition;
        tune.Mix(position, tuneSamples);
        if (tune.Turn(position, samples, IsClimax) is not var (ahead, target))
            return tuneSamples;
        // What still rings would end with a click, so it fades until then.
        var last = tuneSamples[..(ahead * 2)];
        for (var i = 0; i < last.Length; i++)
            last[i] *= 1 - (float)i / last.Length;
        var first = tuneSamples[last.Length..];
        first.Clear();
        tune.Mix(target, first);
        instance.SamplePosition = (target - ahead + tune.Length) % tune.Length;
        return tuneSamples;
    }

    static bool IsInClimax(EventInstance instance) => instance.Tune?.IsInClimax((int)instance.SamplePosition) == true;

    /// <summary>The volumes and the pitch that an instance should have now, the share of its high notes that gets
    /// through the air, and how much more of it the walls hear.</summary>
    (float left, float right, float pitch, float clarity, float reach) Target(EventInstance instance)
    {
        var recipe = instance.Description.Recipe;
        var volume =
            instance.IsDrowned || (muted[(int)recipe.Group] && !recipe.IgnoresMute)
                ? 0
                : instance.Volume * instance.Strength * recipe.Volume * Volume * groups[(int)recipe.Group];
        if (recipe.Group == SoundGroup.Music)
            volume *= ducks[(int)SoundGroup.Music];
        var pitch = instance.Pitch * instance.Varied;
        if (IsInClimax(instance))
            pitch *= ClimaxPitch;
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
        if (instance.Position is not { } position)
            return (volume, volume, pitch, instance.Strength, 1);
        var near = recipe.Distance[0];
        var far = recipe.Distance[^1];
        var direction = position - (AttenuationFrom ?? Listener);
        var distance = direction.Length();
        var nearness = near / Math.Max(near, distance);
        volume *= nearness * Math.Clamp((far - distance) / Math.Max(0.01f, far - near), 0, 1);
        volume *= 1 + (ducks[(int)SoundGroup.Effects] - 1) * Math.Clamp(distance - Reach, 0, 1);
        var side =
            Sideways
            * MathF.Sin(
                MathF.PI
                    / 2
                    * Vector3.Dot(direction, ListenerRight)
                    / MathF.Sqrt(distance * distance + SideDistance * SideDistance)
            );
        var (left, right) = EndlessTune.StereoGains(side);
        var fromEars = position - Listener;
        var ahead = Vector3.Dot(fromEars, Vector3.Cross(ListenerRight, Vector3.UnitY)) / Math.Max(1, fromEars.Length());
        // Twice as many decibels between the ears as between the sides of a tune: a hammer has to be heard on its side.
        return (
            volume * left * left,
            volume * right * right,
            pitch,
            nearness * instance.Strength * (1 - Behind * Math.Max(0, -ahead)),
            Math.Min(MostEcho, 1 / MathF.Sqrt(nearness))
        );
    }
}
