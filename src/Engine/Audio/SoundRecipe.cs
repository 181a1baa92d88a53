namespace Engine.Audio;

/// <summary>Groups of sounds. The player sets a volume for each.</summary>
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

    /// <summary>A throat, which <see cref="ToneRecipe.Formants"/> give a mouth. Breath is heard first, until the attack is over.
    /// The voice is never quite steady.</summary>
    Voice,

    /// <summary>A string that is plucked once and rings on.</summary>
    Plucked,

    /// <summary>A body that is struck once, and sounds like its material: see <see cref="ToneRecipe.Overtones"/>.</summary>
    Struck,
}

public enum FilterKind
{
    Low,
    Band,
    High,
}

/// <summary>A tone or noise within a sound. Pairs of numbers are the values at its start and at its end. A pitch can also have
/// several, which it passes at equal distances, as in speech.</summary>
public sealed class ToneRecipe
{
    public Wave Wave;

    /// <summary>Frequency in hertz. Noise doesn't use it. In a tune it is that of the note a4: 880 plays each note an
    /// octave higher, and 442 a little out of tune, as two strings are.</summary>
    public float[] Pitch = [440];

    /// <summary>What a struck body sounds like: its overtones as multiples of the pitch. High ones die away first. A wooden
    /// bar has 1, 3.9 and 9.2, one of metal 1, 2.76, 5.4 and 8.9, a drum's skin 1, 1.59, 2.14, 2.3 and 2.65.</summary>
    public float[] Overtones = [1, 3.9f, 9.2f];

    /// <summary>Start, length, and time until full volume, in seconds.</summary>
    public float At,
        Length = 0.2f,
        Attack = 0.003f;

    /// <summary>How the tone dies away: 0 keeps its volume until the end, 1 falls evenly, higher values fall faster at
    /// first.</summary>
    public float Fall = 2;
    public float Volume = 0.5f;

    /// <summary>In a looped tune, how far the tone is to the right (1) or left (−1) of its instrument.</summary>
    public float Pan;

    /// <summary>Frequency of the filter in hertz; empty for no filter. <see cref="Keeps"/> says which side of it is
    /// heard.</summary>
    public float[] Filter = [];
    public FilterKind Keeps;
    public float Resonance = 0.1f;

    /// <summary>Wobble of the pitch: how often per second, and how far as a share of the pitch.</summary>
    public float VibratoRate,
        VibratoDepth;

    /// <summary>Above 0, somebody sings, blows or bows the tone. One hears their breath, its filter opens and closes with its
    /// loudness, and a long tone swells by this share. If it trembles, it does so late and never quite evenly, and slides
    /// from one note of a tune to the next; a soloist, who trembles by more than 0.02, also slides up to some long notes.
    /// Those who press keys don't tremble.</summary>
    public float Swell;

    /// <summary>The pitches in hertz at which a throat or a wooden body resounds, whatever is played: "ah" is [750, 1150, 2700],
    /// "oh" [450, 800, 2600]. With several such lists, the tone glides from one to the next: "ah", "oh" is "ow". In a tune
    /// that is sung (<see cref="Swell"/>), the notes take turns.</summary>
    public float[][] Formants = [];

    /// <summary>The pitch in hertz at which the body of the instrument resounds most, whatever is played, and how much: up
    /// to 1.</summary>
    public float[] Body = [];

    /// <summary>Makes the tone sound like a bell or a growl, by a second tone that bends the first. The values are its
    /// pitch as a multiple of the first, and its strength.</summary>
    public float[] Bend = [],
        BendDepth = [1, 0];

    /// <summary>Distortion from 0 to 1, which makes the tone rough.</summary>
    public float Drive;

    /// <summary>The share of its pitch with which the tone begins, if it slides there from the note before; else
    /// 0.</summary>
    internal float From;

    /// <summary>How hard the tone is played: above 1 it has stronger overtones.</summary>
    internal float Force = 1;

    /// <summary>How many times longer than <see cref="Length"/> the tone is heard while it dies away, ever more slowly, as
    /// strings and bars do that nobody damps.</summary>
    internal float Ring = 1;

    public ToneRecipe Copy() => (ToneRecipe)MemberwiseClone();
}

/// <summary>A tune: several instruments, each with a line of notes.</summary>
public sealed class TuneRecipe
{
    public sealed class Part
    {
        public List<ToneRecipe> Tones = [];

        /// <summary>In a looped tune, another instrument that takes turns with the first, whenever a section comes
        /// again.</summary>
        public List<ToneRecipe> OtherTones = [];

        /// <summary>Steps separated by blanks, and bars by |. A step is a note such as "c4" or "f#3", "x" for the
        /// instrument's own pitch, "c4+e4" for a chord, or "." for silence. "c4:3" lasts for three steps, and "c4@5" has half the
        /// strength. Noise has no pitch: a drum becomes darker with notes below a4, and brighter above. A line that is shorter than
        /// its section is repeated.</summary>
        public string Notes = "";

        /// <summary>Lines that replace <see cref="Notes"/> in certain sections, by the section's name. "." is silence.
        /// "T'" is a variation of "T": whoever has no line for it plays that of "T".</summary>
        public Dictionary<string, string> In = [];
        public float Volume = 1;

        /// <summary>From −1 (only left) to 1 (only right). It only has an effect in loops.</summary>
        public float Pan;

        /// <summary>Seconds between the notes of a chord, as on a guitar.</summary>
        public float Strum;

        /// <summary>The steps that the instrument plays in a section.</summary>
        public string[] LineOf(string section) =>
            In.GetValueOrDefault(section, In.GetValueOrDefault(section.TrimEnd('\''), Notes))
                .Replace('|', ' ')
                .Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
    }

    public float Tempo = 120;
    public int StepsPerBeat = 4;

    /// <summary>Names of the sections, in the order in which they are played. Each is as long as its longest
    /// line.</summary>
    public string[] Sections = ["A"];

    /// <summary>How strongly sections are played; 1 for those that are left out.</summary>
    public Dictionary<string, float> Strength = [];

    /// <summary>How strongly chords and drums at the sides are played while the theme is heard, which is what those play who
    /// take turns.</summary>
    public float BehindTheme = 1;

    /// <summary>A looped tune begins with one of these sections, by chance. Without them it begins with the
    /// first.</summary>
    public string[] Starts = [];

    /// <summary>The section that a looped tune turns to while <see cref="SoundMixer.IsClimax"/>, at the end of a phrase,
    /// each of which has so many steps. It then repeats what follows from there, which is never heard
    /// otherwise.</summary>
    public string Climax = "";
    public int StepsPerPhrase = 32;

    /// <summary>Every second step is delayed by this share of a step.</summary>
    public float Swing;
    public List<Part> Parts = [];

    internal float SecondsPerStep => 60 / Tempo / StepsPerBeat;

    internal int StepsOf(string section) => Parts.Max(part => part.LineOf(section).Length);
}

/// <summary>A variant of a sound, such as another voice, or steps on another floor. Values that are left out stay as
/// they are.</summary>
public sealed class Timbre
{
    /// <summary>Factors for the values of the tones.</summary>
    public float Pitch = 1,
        Filter = 1,
        Speed = 1,
        Volume = 1;
    public Wave? Wave;
    public float? VibratoRate,
        VibratoDepth,
        Drive;
    public float[]? Bend;

    /// <summary>Additional tones.</summary>
    public List<ToneRecipe> Tones = [];

    /// <summary>Takes in place of the sound's own, where a variant isn't just another colour of those: as a frog croaks
    /// where others cry.</summary>
    public List<Timbre> Takes = [];

    /// <summary>Only for a take: the tune that it plays.</summary>
    public TuneRecipe? Tune;

    internal Timbre In(Timbre take)
    {
        var timbre = (Timbre)MemberwiseClone();
        timbre.Tones = Tones.ConvertAll(take.Color);
        return timbre;
    }

    public ToneRecipe Color(ToneRecipe tone)
    {
        var colored = tone.Copy();
        colored.Pitch = [.. tone.Pitch.Select(pitch => pitch * Pitch)];
        colored.Filter = [.. tone.Filter.Select(filter => filter * Filter)];
        colored.Formants = Array.ConvertAll(
            tone.Formants,
            vowel => Array.ConvertAll(vowel, formant => formant * Filter)
        );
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

/// <summary>What a parameter of a sound changes between its lowest and its highest value.</summary>
public sealed class ParameterRecipe
{
    /// <summary>Another sound of the same file, whose parameter with the same name is used here.</summary>
    public string? Like;

    /// <summary>A timbre for each whole value from 0. The value at the start of the sound decides. Only one parameter
    /// of a sound can have timbres.</summary>
    public Timbre[] Timbres = [];

    /// <summary>The least number of seconds in which the value moves from one end of its range to the other.</summary>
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
    /// <summary>The greatest share of the volume that a repeat of an echo keeps. With 1 it would never end.</summary>
    internal const float MaxEcho = 0.9f;

    public SoundGroup Group;

    /// <summary>In a looped tune all notes add up, so the more instruments play at once, the lower this has to be.</summary>
    public float Volume = 1;
    public bool Loop;

    /// <summary>The pitch is changed at random by up to this share, each time the sound starts.</summary>
    public float Vary = 0.04f;

    /// <summary>Distances in metres: full volume up to the first, at twice as far less than half of it, and silence from
    /// the second on.</summary>
    public float[] Distance = [1.2f, 30];

    /// <summary>Whether the sound waits for the next beat of the music, which it is written for.</summary>
    public bool OnBeat;

    /// <summary>Equal sounds that start together are heard one after the other, so many seconds apart, so that one can
    /// count them.</summary>
    public float Apart;

    /// <summary>Whether the sound is heard even while its group is muted, as those of a loading screen are.</summary>
    public bool IgnoresMute;
    public List<ToneRecipe> Tones = [];

    /// <summary>Tones that are heard in every take, before its own: they tell which sound it is.</summary>
    public List<ToneRecipe> Signature = [];

    /// <summary>Other takes of a sound that is heard often: each has tones or a tune of its own in place of those here.
    /// Its factors are for those that a parameter adds. Chance decides which take is heard, but never the same twice in
    /// a row.</summary>
    public List<Timbre> Takes = [];
    public TuneRecipe? Tune;

    /// <summary>Seconds between the repeats of an echo, and the share of the volume that each repeat keeps.</summary>
    public float[] Echo = [];
    public Dictionary<string, ParameterRecipe> Parameters = [];

    /// <summary>For a loop that belongs to a place: the seconds for which the place's walls throw back all other sounds,
    /// and the share of each that reaches them.</summary>
    public float[] Room = [];

    /// <summary>Volumes that groups are lowered to while the sound plays. What others do is lowered for a moment only, and
    /// less if the sound is far away: so that the player's own doing stands out.</summary>
    public Dictionary<SoundGroup, float> Ducks = [];

    internal SoundRecipe With(Timbre take)
    {
        var recipe = (SoundRecipe)MemberwiseClone();
        recipe.Tones = take.Tones;
        recipe.Tune = take.Tune;
        return recipe;
    }

    /// <summary>Returns what is wrong with the numbers, or null. A wrong one would take endless time or memory when the
    /// sound is first computed.</summary>
    public string? Mistake()
    {
        if (Echo.Length > 0 && !(Echo is [> 0 and <= 10, >= 0 and <= MaxEcho]))
            return $"Echo is [seconds up to 10, share of the volume up to {MaxEcho}]";
        var tunes = Takes.Select(take => take.Tune).Append(Tune).OfType<TuneRecipe>().ToList();
        if (
            tunes.Exists(tune =>
                !(tune is { Tempo: >= 1 and <= 1000, StepsPerBeat: >= 1 and <= 64, StepsPerPhrase: >= 1 })
            )
        )
            return "Tempo goes from 1 to 1000, StepsPerBeat from 1 to 64, and StepsPerPhrase from 1";
        var timbres = Parameters
            .Values.SelectMany(parameter => parameter.Timbres)
            .SelectMany(timbre => timbre.Takes.Prepend(timbre))
            .Concat(Takes)
            .ToList();
        if (timbres.Exists(timbre => !(timbre.Speed is >= 0.05f and <= 20)))
            return "Speed goes from 0.05 to 20";
        var tones = Tones
            .Concat(Signature)
            .Concat(timbres.SelectMany(timbre => timbre.Tones))
            .Concat(tunes.SelectMany(tune => tune.Parts).SelectMany(part => part.Tones.Concat(part.OtherTones)))
            .ToList();
        if (tones.Exists(tone => tone.Body.Length is not (0 or 2)))
            return "Body is [hertz, share]";
        if (tones.Exists(tone => tone.Formants.Any(vowel => vowel.Length != tone.Formants[0].Length)))
            return "All Formants of a tone have the same number of pitches";
        return tones.TrueForAll(tone => tone is { At: >= 0 and <= 60, Length: > 0 and <= 60 })
            ? null
            : "At and Length of a tone are seconds, up to 60";
    }
}
