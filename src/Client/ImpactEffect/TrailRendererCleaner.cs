namespace Pexa.Client.ImpactEffects;

/// <summary>Forgets a trail when its object is put away, so that nothing of it shows when the object is used again.</summary>
public sealed class TrailRendererCleaner : SceneBehaviour
{
    public Trail? Trail { get; set; }

    protected override void OnDisabled() => Trail?.Clear();
}
