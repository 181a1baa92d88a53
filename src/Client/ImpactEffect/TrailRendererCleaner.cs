namespace Pexa.Client.ImpactEffects;

/// <summary>Clears a trail when its object is disabled, so that a pooled object doesn't show its old trail.</summary>
public sealed class TrailRendererCleaner : SceneBehaviour
{
    public Trail? Trail { get; set; }

    protected override void OnDisabled() => Trail?.Clear();
}
