using System.Numerics;
using Engine.Maths;

namespace Engine.Cameras;

/// <summary>Shakes a camera by smooth noise.</summary>
public sealed class CameraNoise
{
    /// <summary>The greatest movement in metres, and the greatest turn in degrees, at an amplitude of 1.</summary>
    static readonly Vector3 Offset = new(0.35f, 0.45f, 0.1f),
        Turn = new(7, 6, 9);

    /// <summary>How fast the noise changes at a frequency of 1.</summary>
    const float Speed = 0.45f;

    float noiseTime;

    public float AmplitudeGain,
        FrequencyGain;

    public void Apply(ref CameraState state, float delta)
    {
        noiseTime = (noiseTime + delta * FrequencyGain * Speed) % 4096;
        if (AmplitudeGain == 0)
            return;
        var turn = new Vector3(At(0), At(1), At(2)) * Turn * (AmplitudeGain * Euler.ToRadians);
        state.PositionCorrection += Vector3.Transform(
            new Vector3(At(3), At(4), At(5)) * Offset * AmplitudeGain,
            state.CorrectedOrientation
        );
        state.OrientationCorrection *= Euler.Zxy(turn);
    }

    /// <summary>The current noise of a channel, from −1 to 1. Each channel has different noise.</summary>
    float At(int channel)
    {
        var floor = MathF.Floor(noiseTime);
        var cell = floor.TruncToInt();
        var share = noiseTime - floor;
        share = share * share * (3 - 2 * share);
        return float.Lerp(Noise.Draw(cell, channel), Noise.Draw(cell + 1, channel), share);
    }
}
