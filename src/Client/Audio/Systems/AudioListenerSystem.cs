using Engine.Audio;

namespace Pexa.Client.Audio;

/// <summary>Puts the listener at the camera. Volumes depend on the distance to the hero whom the camera follows, if
/// there is one.</summary>
[InGroup<PresentationGroup>]
[RunsIn(WorldKind.Presentation)]
public sealed class AudioListenerSystem : SystemBase
{
    SoundMixer? _mixer;

    protected override void OnCreate()
    {
        Require<SoundServiceSingletonStorage>();
        Require<CamerasListRef>();
    }

    protected override void OnUpdate()
    {
        var cameras = World.Singleton<CamerasListRef>().CamerasList;
        var followed = cameras.Brain.Enabled ? cameras.StudioListener.AttenuationObject : null;
        _mixer = World.Singleton<SoundServiceSingletonStorage>().Service.Mixer;
        _mixer.Listener = cameras.Brain.OutputCamera.Position;
        _mixer.ListenerRight = cameras.Brain.OutputCamera.Right;
        _mixer.AttenuationFrom = followed is { IsDestroyed: false } ? followed.World.Position : null;
    }

    protected override void OnDestroy()
    {
        _mixer?.Listener = default;
        _mixer?.AttenuationFrom = null;
    }
}
