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
        /// for silence; "c4:3" sounds three steps long. Shorter lines than the tune's start over.</summary>
        public string Notes = "";
        public float Volume = 1;
    }

    public float Tempo = 120;
    public int StepsPerBeat = 4;

    /// <summary>Every second step comes later by this part of a step.</summary>
    public float Swing;
    public List<Part> Parts = [];
}

/// <summary>What a parameter of a sound does between its lowest and its highest value.</summary>
public sealed class ParameterRecipe
{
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
