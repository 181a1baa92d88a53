namespace Engine.Audio;

/// <summary>How a musician joins a note of a melody to those around it.</summary>
/// <param name="Index">Number of notes before it in its line.</param>
/// <param name="Strength">Grows until the longest or highest note of a breath, and lets go after it.</param>
/// <param name="Rise">1 if it is joined to a lower note before it, −1 to a higher one, and 0 if it begins anew.</param>
/// <param name="Leads">Whether the next note is joined to it.</param>
readonly record struct Phrasing(int Index, float Strength, int Rise, bool Leads)
{
    public static readonly Phrasing None = new(0, 1, 0, false);

    /// <summary>Semitones to the next note, up to which it is joined.</summary>
    const int Reach = 5;

    readonly record struct Note(int Step, string Name, int Held)
    {
        public float Height => MathF.Log2(Synthesizer.Frequency(Name)) * 12;
    }

    /// <summary>Reads a line of single notes, and returns how to play each, by its step. Chords and drums don't
    /// breathe.</summary>
    public static Dictionary<int, Phrasing> Of(string[] line, int stepsPerBeat)
    {
        var phrasings = new Dictionary<int, Phrasing>();
        if (line.Any(word => word[0] == 'x' || word.Contains('+')))
            return phrasings;
        var notes = line.Index()
            .Where(word => word.Item != ".")
            .Select(word => (word.Index, parts: word.Item.Split('@')[0].Split(':')))
            .Select(word => new Note(
                word.Index,
                word.parts[0],
                word.parts.Length > 1 ? int.Parse(word.parts[1], System.Globalization.CultureInfo.InvariantCulture) : 1
            ))
            .ToList();
        for (var first = 0; first < notes.Count; )
        {
            var end = first + 1;
            while (end < notes.Count && notes[end].Step < notes[end - 1].Step + notes[end - 1].Held + stepsPerBeat / 2)
                end++;
            var breath = notes[first..end];
            var peak = breath.MaxBy(note => note.Height + note.Held);
            for (var i = first; i < end; i++)
            {
                var note = notes[i];
                var way =
                    note.Step < peak.Step ? (note.Step - notes[first].Step) / (float)(peak.Step - notes[first].Step)
                    : note.Step == peak.Step ? 1
                    : 1 - (note.Step - peak.Step) / (float)(notes[end - 1].Step - peak.Step);
                phrasings[note.Step] = new Phrasing(
                    i,
                    0.82f + 0.26f * way,
                    i > first && Joins(notes[i - 1], note) ? MathF.Sign(note.Height - notes[i - 1].Height) : 0,
                    i + 1 < end && Joins(note, notes[i + 1])
                );
            }
            first = end;
        }
        return phrasings;

        // Each bar and each repeated note begins with the tongue, or with a new stroke of the bow.
        bool Joins(Note note, Note next) =>
            next.Step == note.Step + note.Held
            && next.Step % (stepsPerBeat * 4) != 0
            && MathF.Abs(next.Height - note.Height) is > 0.5f and < Reach + 0.5f;
    }
}
