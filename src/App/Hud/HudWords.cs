/*
 * Runs two separate sets of messages, both moved on by Draw, which needs the seconds since its
 * last call. Say lines up big words that show one at a time, timed by the shared age; Tell adds
 * notes that show together, each with an age of its own.
 */
using System.Numerics;
using Engine.Rendering;

namespace Pexa.App.Hud;

/// <summary>Big words that jump into the picture one after the other, and small notes that slide in at the side.</summary>
sealed class HudWords
{
    const float NoteSeconds = 5;
    const int MaxNotes = 5;

    record struct Big(string Text, string Under, Color Color, float Seconds, float Size);

    record struct Note(string Left, Color LeftColor, HudIcon Icon, string Right, Color RightColor, float Age);

    readonly Queue<Big> waiting = [];
    readonly List<Note> notes = [];
    Big shown;
    /// <summary>
    /// Counts as long over, so the empty first word is never drawn and the first one queued starts
    /// with the next Draw.
    /// </summary>
    float age = float.MaxValue;

    /// <summary>Says something in the middle of the picture; at once when it can't wait.</summary>
    public void Say(
        string text,
        Color color,
        string under = "",
        float seconds = 1.4f,
        float size = 84,
        bool now = false
    )
    {
        var big = new Big(text, under, color, seconds, size);
        if (now)
        {
            // Words still waiting are dropped too, not put off.
            waiting.Clear();
            shown = big;
            age = 0;
        }
        else
            waiting.Enqueue(big);
    }

    public void Tell(string left, Color leftColor, HudIcon icon, string right, Color rightColor)
    {
        // The oldest is at the front and makes room.
        if (notes.Count == MaxNotes)
            notes.RemoveAt(0);
        notes.Add(new Note(left, leftColor, icon, right, rightColor, 0));
    }

    public void Draw(Overlay overlay, float delta)
    {
        age += delta;
        if (age > shown.Seconds && waiting.TryDequeue(out var next))
        {
            shown = next;
            age = 0;
        }
        if (age < shown.Seconds)
        {
            // Stays 0 until a quarter of a second before the end: for 1.4 seconds, it starts at
            // 1.15.
            var leaves = HudPaint.Ease((age - shown.Seconds + 0.25f) * 4);
            var middle = new Vector2(overlay.Size.X / 2, overlay.Size.Y * 0.3f - leaves * 40);
            // In with a punch: from too big onto its place, and a little beyond; out by shrinking.
            var size = shown.Size * (1.9f - 0.9f * HudPaint.Pop(age * 5)) * (1 - leaves);
            overlay.Word(shown.Text, middle, size, shown.Color);
            if (shown.Under.Length > 0)
                overlay.Word(
                    shown.Under,
                    middle + new Vector2(0, shown.Size * 0.78f),
                    30 * HudPaint.Pop(age * 4 - 0.6f) * (1 - leaves),
                    HudPaint.Paper
                );
        }
        var y = 132f;
        // Backwards, so the newest note is on top and RemoveAt doesn't make the loop skip one.
        for (var i = notes.Count - 1; i >= 0; i--)
        {
            // A note is a struct, so the aged copy has to be written back.
            var note = notes[i] with { Age = notes[i].Age + delta };
            notes[i] = note;
            if (note.Age > NoteSeconds)
            {
                notes.RemoveAt(i);
                continue;
            }
            var alpha = Math.Min(1, (NoteSeconds - note.Age) * 2);
            // Slides from -236 to 24 within a quarter of a second, going a little too far before
            // it settles.
            var x = 24 - (1 - HudPaint.Pop(note.Age * 4)) * 260;
            overlay.Icon(note.Icon, new Vector2(x + 12, y), 26, Color.White.WithAlpha(alpha));
            overlay.Word(note.Left, new Vector2(x + 32, y), 19, note.LeftColor, TextAlign.Left, alpha);
            if (note.Right.Length > 0)
                overlay.Word(note.Right, new Vector2(x + 32, y + 21), 19, note.RightColor, TextAlign.Left, alpha);
            y += note.Right.Length > 0 ? 50 : 30;
        }
    }
}
