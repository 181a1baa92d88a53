namespace Pexa.Common.Combat.FrameData;

/// <summary>An attack's clip measured in ticks.</summary>
public readonly struct ClipTicks(FrameDataBlob blob, float tickLength)
{
    /// <summary>How long the attack lasts.</summary>
    public readonly int Length = (blob.ClipLength / blob.ClipSpeed / tickLength).TruncToInt();
    readonly int _frames = (blob.ClipLength * blob.ClipFrameRate).TruncToInt();

    /// <summary>Converts clip frames into ticks. For a clip shorter than a frame, the result is 0.</summary>
    public int At(int frame) => _frames > 0 ? (int)((long)Length * frame / _frames) : 0;
}
