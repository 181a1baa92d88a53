namespace Pexa.Common.Character.TargetSelection.Components;

/// <summary>How targets are chosen and marked, by the hash of a preset. One a world.</summary>
public struct TargetSelectionPresetSingleton : IComponent
{
    public Storage Value;
    public byte Debug;

    /// <summary>False for an unknown hash; the caller then takes the storage's default.</summary>
    public readonly bool TryGetTargetSelectionPreset(int hash, out Preset preset) =>
        Value.Presets.TryGetValue(hash, out preset);

    public readonly bool TryGetMarkDistanceData(int hash, out int index) => Value.MarkMap.TryGetValue(hash, out index);

    /// <summary>The distances at an index that <see cref="TryGetMarkDistanceData"/> gave.</summary>
    public readonly MarkDistanceData[] GetMarkDistanceDataBlob(int index) => Value.MarkDistance[index];

    public sealed class Storage
    {
        public Preset DefaultPreset;
        public Dictionary<int, Preset> Presets = [];
        public Dictionary<int, int> MarkMap = [];
        public MarkDistanceData[][] MarkDistance = [];
    }

    public struct Preset
    {
        public uint BlockSelectionMask;
        public float TargetSelectionMaxRange;
        public float DistanceWeight;
        public float InputAngleWeight;
        public float CameraHorizontalAngleWeight;
        public float CameraVerticalAngleWeight;
        public float MinAltitudeCoef;
        public float AltitudeLimit;
        public Vector3 Offset;
        public bool UseSectorForAiming;
        public float SectorHalfDot;
        public bool UseVisibilityForAiming;
        public float HorizontalCameraFovHalfDot;
        public float VerticalCameraFovHalfDot;
        public byte Debug;
    }

    public struct MarkDistanceData
    {
        public float MinDistanceToShow;
        public MarkType MarkType;
    }
}
