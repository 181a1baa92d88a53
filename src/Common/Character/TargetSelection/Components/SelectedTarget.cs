/*
 * Stores a character's chosen target together with the distances, weights and score behind the
 * choice.
 */
namespace Pexa.Common.Character.TargetSelection.Components;

/// <summary>The target that a character has selected, and the parts of its score.</summary>
[Sync, RollsBack]
public struct SelectedTarget : IComponent
{
    [Sync]
    public NetworkTick PauseBegin;

    [Sync]
    public NetworkTick PauseEnd;
    public Entity Entity;
    public Vector3 FocusPosition;
    public Vector3 Position;
    public float TargetDistance;
    public float DistanceWeight;
    public float InputWeight;
    public float CameraHorizontalWeight;
    public float CameraVerticalWeight;
    public float Altitude;
    public float SumWeight;
    public float Score;
    public MarkType MarkType;

    /// <summary>
    /// Entity alone decides this; positions, weights and Score say nothing about whether there is a
    /// target.
    /// </summary>
    public readonly bool HasTarget => !Entity.IsNull;
}
