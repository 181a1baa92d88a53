/*
 * Builds avatar models by resolving an avatar id and a frame id through the profile data provider.
 * Another player's avatar is built once from the given profile, while the player's own is rebuilt
 * from the state container whenever it emits. The logger watches the same customization state
 * separately and writes the avatar id to the log between Initialize and Dispose.
 */
namespace Pexa.Meta.PresentationModels;

public interface IProfileElementsFactory
{
    IAvatarPresentationModel CreateAvatarForSocialProfile(pexaDTO.SocialProfile profile);

    /// <summary>Creates the player's own avatar, which follows their changes.</summary>
    IObservableAvatar CreateObservableAvatarForSocialProfile();
}

public sealed class ProfileElementsFactory(ISocialProfileDataProvider profiles, IReadOnlyStateContainer<Player> state)
    : IProfileElementsFactory
{
    public IAvatarPresentationModel CreateAvatarForSocialProfile(pexaDTO.SocialProfile profile) =>
        AvatarOf(profile.AvatarId, profile.FrameId);

    /// <summary>
    /// Each emitted customization gives a new model instead of a change to the previous one.
    /// </summary>
    public IObservableAvatar CreateObservableAvatarForSocialProfile() =>
        new ObservableAvatar(
            state
                .Observe(player => player.PlayerCustomization)
                .Select(customization => AvatarOf(customization.AvatarId, customization.FrameId))
        );

    AvatarPresentationModel AvatarOf(int avatarId, int frameId) =>
        new(profiles.GetAvatarPath(avatarId), profiles.GetFrameColor(frameId));
}

public sealed class AvatarChangeLogger(IReadOnlyStateContainer<Player> state) : IInitializable, IDisposable
{
    IDisposable? _subscription;

    public void Initialize() =>
        _subscription = state
            .Observe(player => player.PlayerCustomization.AvatarId)
            .Subscribe(id => Log.Info($"[Avatar] Avatar Id: {id}"));

    /// <summary>
    /// Does nothing if Initialize has not run.
    /// </summary>
    public void Dispose() => _subscription?.Dispose();
}
