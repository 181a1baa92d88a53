namespace Pexa.Common.Character.TargetSelection.Components;

/// <summary>The mark that is drawn over the selected target.</summary>
public struct TargetSelectionMarkData : IComponent
{
    public bool Enabled;
    public MarkType MarkType;
    public Vector4 StartColor;
    public float Time;
    public float StartRotation;

    /// <summary>Restarts the mark's animation without changing whether the mark is shown.</summary>
    public void Reset() => this = new TargetSelectionMarkData { Enabled = Enabled };
}
