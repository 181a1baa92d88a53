namespace Engine.Tweens;

/// <summary>Tweens, pauses and callbacks on a common time line.</summary>
public sealed class Sequence() : Tween(0)
{
    readonly struct Entry(double at, Tween? tween, Action? call)
    {
        public readonly double At = at,
            End = at + (tween?.Length ?? 0);
        public readonly Tween? Tween = tween;
        public readonly Action? Call = call;
    }

    readonly List<Entry> entries = [];
    double lastAt,
        shown = -1;

    /// <summary>Adds a tween after everything so far.</summary>
    public Sequence Append(Tween tween) => Insert(lastAt = Span, tween);

    /// <summary>Adds a tween at the same time as what was last appended: a tween, a pause or a callback. Inserted ones
    /// don't count.</summary>
    public Sequence Join(Tween tween) => Insert(lastAt, tween);

    public Sequence Insert(double at, Tween tween)
    {
        tween.JoinTo(this);
        return AddEntry(new Entry(at, tween, null));
    }

    /// <summary>Appends a pause, in seconds.</summary>
    public Sequence Append(float pause)
    {
        lastAt = Span;
        Span += pause;
        return this;
    }

    public Sequence Append(Action call) => Insert(lastAt = Span, call);

    public Sequence Insert(double at, Action call) => AddEntry(new Entry(at, null, call));

    Sequence AddEntry(in Entry entry)
    {
        var index = entries.Count;
        while (index > 0 && entries[index - 1].At > entry.At)
            index--;
        entries.Insert(index, entry);
        Span = Math.Max(Span, entry.End);
        return this;
    }

    private protected override bool Show(double time, bool calls, int shift)
    {
        var before = shown;
        shown = time;
        return time >= before ? Forward(before, time, calls, shift) : Backward(before, time, calls, shift);
    }

    bool Forward(double before, double time, bool calls, int shift)
    {
        for (var i = 0; i < entries.Count && entries[i].At <= time; i++)
        {
            var entry = entries[i];
            if (entry.Tween is { } tween)
            {
                if (
                    entry.End > before
                    && !tween.IsGone
                    && !tween.MoveTo(time >= entry.End ? tween.Length : time - entry.At, calls, shift)
                )
                    return false;
            }
            else if (calls && entry.At > before && !Raise(entry.Call))
                return false;
        }
        return true;
    }

    /// <summary>Goes through the entries in reverse, so that if two tweens change the same value, the earlier one
    /// decides in the end.</summary>
    bool Backward(double before, double time, bool calls, int shift)
    {
        for (var i = entries.Count - 1; i >= 0; i--)
        {
            var entry = entries[i];
            if (entry.At > before)
                continue;
            if (entry.Tween is { } tween)
            {
                if (
                    (entry.End > time || entry.At > time)
                    && !tween.IsGone
                    && !tween.MoveTo(time - entry.At, calls, shift)
                )
                    return false;
            }
            else if (calls && entry.At > time && !Raise(entry.Call))
                return false;
        }
        return true;
    }
}
