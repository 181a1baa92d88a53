namespace Engine.Audio;

/// <summary>Plays a note of a looped tune, each time a little differently.</summary>
/// <param name="Player">Index of the instrument.</param>
/// <param name="Step">Number of steps from the start of the tune.</param>
/// <param name="Phrase">Index of the phrase, in which an accompanist may hold back; null for all others.</param>
/// <param name="Turn">Which times the musician plays, if two take turns: even (0) or odd ones (1).</param>
/// <param name="Lag">Seconds by which the musician lies behind the beat.</param>
readonly record struct Musician(int Player, int Step, int? Phrase, int? Turn, float Lag)
{
    /// <summary>Share of the volume that is left while an accompanist holds back.</summary>
    const float HeldBack = 0.35f;

    /// <summary>How strongly the note is played, by how many seconds too late, and what share of its high tones is
    /// missing: whoever plays softer also sounds duller.</summary>
    /// <param name="repeat">How often the tune has been played before.</param>
    public (float strength, float late, float dullness) Play(int repeat)
    {
        if (Turn is { } turn && repeat % 2 != turn)
            return (0, 0, 0);
        // Musicians are never exactly together, nor is a note ever as strong as the last.
        var chance = (Step * (37 + repeat * 2) + Player * 61 + repeat * 29) % 101 / 101f;
        var holdsBack = Phrase is { } phrase && (Player * 7 + phrase * 3 + repeat * 5) % 4 == 0;
        return ((1 - chance * 0.18f) * (holdsBack ? HeldBack : 1), Lag + chance * 0.008f, (chance - 0.5f) * 0.5f);
    }
}
