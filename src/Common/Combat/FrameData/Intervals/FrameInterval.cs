namespace Pexa.Common.Combat.FrameData.Intervals;

/// <summary>Ticks since the start of an attack, from <see cref="Begin"/> up to but not including
/// <see cref="End"/>.</summary>
public struct FrameInterval(uint begin, uint end)
{
    public uint Begin = begin;
    public uint End = end;

    public readonly uint Duration => End - Begin + 1;

    public FrameInterval Interval
    {
        readonly get => this;
        set => this = value;
    }

    public readonly bool ContainInside(uint value) => Begin <= value && value < End;

    /// <summary>Limits this interval to a duration, and returns it.</summary>
    public FrameInterval Clamp(uint duration) =>
        this = new FrameInterval(Math.Min(duration, Begin), Math.Min(duration, End));

    /// <summary>Converts clip frames into ticks.</summary>
    public readonly FrameInterval Convert(float tickRate, float frameDuration, float scale) =>
        new((uint)(Begin * frameDuration * tickRate / scale), (uint)(End * frameDuration * tickRate / scale));
}

public interface IFrameInterval
{
    FrameInterval Interval { get; set; }
}
