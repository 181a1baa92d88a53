namespace Pexa.Common.Character.TargetSelection.Components;

/// <summary>Singleton with the presets for choosing and marking targets, by hash.</summary>
public struct TargetSelectionPresetSingleton : IComponent
{
    public Storage Value;
    public byte Debug;

    /// <summary>Returns false for an unknown hash; the caller then uses the default preset.</summary>
    public readonly bool TryGetTargetSelectionPreset(int hash, out Preset preset) =>
        Value.Presets.TryGetValue(hash, out preset);

    public readonly bool TryGetMarkDistanceData(int hash, out int index) => Value.MarkMap.TryGetValue(hash, out index);

    /// <summary>Returns the distances at an index from <see cref="TryGetMarkDistanceData"/>.</summary>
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

        /// <summary>How many metres ahead a metre up counts as, when it is decided who is in range.</summary>
        public float ClimbWeight;
        public float DistanceWeight;
        public float InputAngleWeight;
        public float CameraHorizontalAngleWeight;
        public float CameraVerticalAngleWeight;

        /// <summary>Added to the score of who is the target already, unless the stick points elsewhere.</summary>
        public float KeepWeight;

        /// <summary>Added to the score of whoever is where the stick points, or where the character looks while it
        /// rests.</summary>
        public float AheadWeight;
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
