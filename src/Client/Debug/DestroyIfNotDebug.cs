namespace Pexa.Client.Debugging;

/// <summary>On what only developers are to see.</summary>
public sealed class DestroyIfNotDebug : SceneBehaviour
{
    protected override void OnEnabled()
    {
        if (!AppState.IsDevelopment)
            Object.Destroy();
    }
}
