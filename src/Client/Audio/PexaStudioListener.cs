namespace Pexa.Client.Audio;

/// <summary>The ears of the player. They are where the camera is, but how loud a sound is follows from its distance to another
/// object, as a rule the one that the camera follows.</summary>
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
