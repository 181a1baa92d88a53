namespace Engine.Audio;

/// <summary>The groups whose volume a player sets.</summary>
public enum SoundGroup
{
    Effects,
    Music,
    Voice,
}

public enum Wave
{
    Sine,
    Triangle,
    Square,
    Saw,
    Noise,
}

public enum FilterKind
{
    Low,
    Band,
    High,
}

/// <summary>One tone or rush of noise within a sound. Pairs run from the first value at its start to the second at its end.</summary>
public sealed class ToneRecipe
{
    public Wave Wave;

    /// <summary>Hertz; noise needs none.</summary>
    public float[] Pitch = [440];

    /// <summary>Seconds.</summary>
    public float At,
        Length = 0.2f,
        Attack = 0.003f;

    /// <summary>How it dies away: 0 stays until the end, 1 falls evenly, more falls faster at first.</summary>
    public float Fall = 2;
    public float Volume = 0.5f;

    /// <summary>Hertz; tones above (or below, or beside) are held back.</summary>
    public float[] Filter = [];
    public FilterKind Keeps;
    public float Resonance = 0.1f;

    /// <summary>Bends the pitch: how often a second, and how far as a part of it.</summary>
    public float VibratoRate,
        VibratoDepth;

    /// <summary>Makes it bell-like or growling: pitch of a second tone as a multiple of the first, and how strongly it bends it.</summary>
    public float[] Bend = [],
        BendDepth = [1, 0];

    /// <summary>0 to 1: presses it together until it is rough.</summary>
    public float Drive;

    public ToneRecipe Copy() => (ToneRecipe)MemberwiseClone();
}

/// <summary>A tune: instruments with a line of steps each.</summary>
public sealed class TuneRecipe
{
    public sealed class Part
    {
        public List<ToneRecipe> Tones = [];

        /// <summary>Steps divided by blanks, bars by |: a note such as "c4" or "f#3", "x" for the instrument's own pitch, "."
        /// for silence; "c4:3" sounds three steps long. Shorter lines than the section's start over.</summary>
        public string Notes = "";

        /// <summary>What it plays in place of its <see cref="Notes"/> in sections of that name. "." is silence.</summary>
        public Dictionary<string, string> In = [];
        public float Volume = 1;

        /// <summary>From −1, all left, to 1. Heard in loops alone.</summary>
        public float Pan;

        /// <summary>Its steps in a section.</summary>
        public string[] LineOf(string section) =>
            In.GetValueOrDefault(section, Notes)
                .Replace('|', ' ')
                .Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
    }

    public float Tempo = 120;
    public int StepsPerBeat = 4;

    /// <summary>Names of the sections, in the order in which they are played. Each is as long as its longest line.</summary>
    public string[] Sections = ["A"];

    /// <summary>Every second step comes later by this part of a step.</summary>
    public float Swing;
    public List<Part> Parts = [];
}

/// <summary>Another way to play the same tones: another voice, another floor. What is left out stays as the tones have it.</summary>
public sealed class Timbre
{
    /// <summary>Factors.</summary>
    public float Pitch = 1,
        Filter = 1,
        Speed = 1,
        Volume = 1;
    public Wave? Wave;
    public float? VibratoRate,
        VibratoDepth,
        Drive;
    public float[]? Bend;

    /// <summary>Played besides.</summary>
    public List<ToneRecipe> Tones = [];

    public ToneRecipe Color(ToneRecipe tone)
    {
        var colored = tone.Copy();
        colored.Pitch = [.. tone.Pitch.Select(pitch => pitch * Pitch)];
        colored.Filter = [.. tone.Filter.Select(filter => filter * Filter)];
        colored.At /= Speed;
        colored.Length /= Speed;
        colored.Volume *= Volume;
        if (tone.Wave == Audio.Wave.Noise)
            return colored;
        colored.Wave = Wave ?? tone.Wave;
        colored.VibratoRate = VibratoRate ?? tone.VibratoRate;
        colored.VibratoDepth = VibratoDepth ?? tone.VibratoDepth;
        colored.Drive = Drive ?? tone.Drive;
        colored.Bend = Bend ?? tone.Bend;
        return colored;
    }
}

/// <summary>What a parameter of a sound does between its lowest and its highest value.</summary>
public sealed class ParameterRecipe
{
    /// <summary>An earlier sound of the same file, whose parameter of this name is taken as it is.</summary>
    public string? Like;

    /// <summary>One for each whole value from 0. The value at the sound's start counts; only one parameter of a sound has them.</summary>
    public Timbre[] Timbres = [];

    /// <summary>Seconds that it takes at least through its whole range.</summary>
    public float Seek;
    public float[] Range = [0, 1];
    public float Default;
    public string[] Labels = [];
    public float[] Volume = [1, 1],
        Pitch = [1, 1];
}

/// <summary>A sound as its author writes it.</summary>
public sealed class SoundRecipe
{
    public SoundGroup Group;
    public float Volume = 1;
    public bool Loop;

    /// <summary>Each start differs in pitch by up to this part.</summary>
    public float Vary = 0.04f;

    /// <summary>Metres: full volume up to the first, silence from the second on.</summary>
    public float[] Distance = [4, 45];
    public List<ToneRecipe> Tones = [];
    public TuneRecipe? Tune;

    /// <summary>Seconds between repeats that fade, and how much of each is left for the next.</summary>
    public float[] Echo = [];
    public Dictionary<string, ParameterRecipe> Parameters = [];

    /// <summary>Volume of whole groups while this plays.</summary>
    public Dictionary<SoundGroup, float> Ducks = [];
}
