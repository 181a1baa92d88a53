namespace Pexa.Client.Audio;

/// <summary>Listener of a match. Sounds are heard from the camera's position, but their volume depends on the distance
/// to <see cref="AttenuationObject"/>, usually the object that the camera follows.</summary>
public sealed class PexaStudioListener : SceneBehaviour
{
    public SceneObject? AttenuationObject { get; private set; }

    public void SetAttenuationObject(SceneObject? newObject)
    {
        if (newObject == null)
            Log.Error("The newObject parameter cannot be null.");
        else
            AttenuationObject = newObject;
    }
}
