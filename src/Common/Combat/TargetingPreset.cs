namespace Pexa.Common.Combat.FrameData.Intervals
{
    public enum TargetingMode : byte
    {
        Auto,
        Manual,
        Hybrid_AutoFirst,
        Hybrid_ManualFirst,
    }

    public enum RotationSpeedMode : byte
    {
        FixedSpeed,
        PRegulator,
    }
}

namespace Pexa.Common.Combat
{
    /// <summary>Settings for how a character turns to a target and aims at it.</summary>
    public struct TargetingPreset
    {
        // Used during the targeting intervals of attacks.
        public TargetingMode TargetingMode;
        public RotationSpeedMode RotationSpeedMode;
        public float TargetingSpeed;
        public float PCoefficient;

        // Used while the locomotion state aims.
        public TargetingConfigurations HorizontalTargeting;
        public TargetingConfigurations VerticalTargeting;
        public float UpperAimingAngleLimit;
        public float LowerAimingAngleLimit;
        public Vector3 AimingPointOffset;
    }

    public struct TargetingConfigurations
    {
        public bool AutoTargetingEnabled;
        public float TimeToTargeting;
        public RotationSpeedMode TargetingSpeedMode;
        public float TargetingFixedSpeed;
        public float PRegulatorCoefficient;
    }
}
