using Engine.Audio;

namespace Pexa.Client.Audio;

/// <summary>The ear is at the camera, but loud is what is near the hero, as long as the camera follows one.</summary>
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
