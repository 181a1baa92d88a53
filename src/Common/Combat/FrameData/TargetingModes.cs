namespace Pexa.FrameData.Datas;

public enum RotationSpeedMode
{
    FixedSpeed,
    PRegulator,
}

public enum TargetingMode
{
    Auto,
    Manual,
    Hybrid,
}
