using System.Numerics;
using Engine.Maths;

namespace Engine.Cameras;

/// <summary>Shakes a camera: smooth noise, scaled by two gains.</summary>
public sealed class CameraNoise
{
    /// <summary>At an amplitude of 1, in metres and degrees.</summary>
    static readonly Vector3 Way = new(0.35f, 0.45f, 0.1f),
        Turn = new(7, 6, 9);

    /// <summary>How fast the noise runs at a frequency of 1.</summary>
    const float Pace = 0.45f;

    float moment;

    public float AmplitudeGain,
        FrequencyGain;

    public void Apply(ref CameraState state, float delta)
    {
        moment = (moment + delta * FrequencyGain * Pace) % 4096;
        if (AmplitudeGain == 0)
            return;
        var turn = new Vector3(At(0), At(1), At(2)) * Turn * (AmplitudeGain * Euler.ToRadians);
        state.PositionCorrection += Vector3.Transform(
            new Vector3(At(3), At(4), At(5)) * Way * AmplitudeGain,
            state.CorrectedOrientation
        );
        state.OrientationCorrection *= Euler.Zxy(turn);
    }

    /// <summary>From −1 to 1. Each channel has its own noise.</summary>
    float At(int channel)
    {
        var floor = MathF.Floor(moment);
        var (cell, share) = (floor.TruncToInt(), moment - floor);
        share = share * share * (3 - 2 * share);
        return float.Lerp(Noise.Draw(cell, channel), Noise.Draw(cell + 1, channel), share);
    }
}
