namespace Pexa.Client.Debugging;

/// <summary>Destroys its scene object unless the program runs for developers.</summary>
public sealed class DestroyIfNotDebug : SceneBehaviour
{
    protected override void OnEnabled()
    {
        if (!AppState.IsDevelopment)
            Object.Destroy();
    }
}
