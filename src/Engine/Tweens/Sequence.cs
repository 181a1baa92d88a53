namespace Engine.Tweens;

/// <summary>Tweens, pauses and calls on one time line.</summary>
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

    /// <summary>After everything so far.</summary>
    public Sequence Append(Tween tween) => Insert(lastAt = Span, tween);

    /// <summary>Together with what was appended last, be it a tween, a pause or a call. What was inserted doesn't count.</summary>
    public Sequence Join(Tween tween) => Insert(lastAt, tween);

    public Sequence Insert(double at, Tween tween)
    {
        tween.JoinTo(this);
        return Put(new Entry(at, tween, null));
    }

    /// <summary>A pause.</summary>
    public Sequence Append(float pause)
    {
        lastAt = Span;
        Span += pause;
        return this;
    }

    public Sequence Append(Action call) => Insert(lastAt = Span, call);

    public Sequence Insert(double at, Action call) => Put(new Entry(at, null, call));

    Sequence Put(in Entry entry)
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
        return time >= before ? Forward(before, time, calls, shift) : Back(before, time, calls, shift);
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

    /// <summary>The other way round, so that of two tweens of one value the earlier has the last word.</summary>
    bool Back(double before, double time, bool calls, int shift)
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
