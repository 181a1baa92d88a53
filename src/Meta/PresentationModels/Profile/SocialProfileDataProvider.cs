/*
 * Resolves the ids of avatars, backgrounds and frames by sending a query that pairs the id with
 * its item type. The overloads that take a profile pick the matching id from it and call the id
 * version, so an implementation only has to supply the lookups by id.
 */
using Pexa.Meta.Models.Profile;
using pexaDTO;

namespace Pexa.Meta.PresentationModels;

/// <summary>Finds the picture or colour of a profile item by its id.</summary>
public interface ISocialProfileDataProvider
{
    ProfileCustomization GetAvatarPath(int id);
    ProfileCustomization GetBackgroundPath(int id);
    ProfileCustomization GetFrameColor(int id);

    /// <summary>
    /// A default interface method, so it can be called through the interface but not through a
    /// variable of the class type.
    /// </summary>
    ProfileCustomization GetAvatarPath(SocialProfile profile) => GetAvatarPath(profile.AvatarId);
    ProfileCustomization GetBackgroundPath(SocialProfile profile) => GetBackgroundPath(profile.BackgroundId);
    ProfileCustomization GetFrameColor(SocialProfile profile) => GetFrameColor(profile.FrameId);
}

public sealed class SocialProfileDataProvider(IMediator mediator) : ISocialProfileDataProvider
{
    public ProfileCustomization GetAvatarPath(int id) => Get(CustomizationType.Avatar, id);

    public ProfileCustomization GetBackgroundPath(int id) => Get(CustomizationType.Bg, id);

    public ProfileCustomization GetFrameColor(int id) => Get(CustomizationType.Frame, id);

    ProfileCustomization Get(CustomizationType type, int id) =>
        mediator.Dispatch(new ProfileQuery.GetProfileCustomization(type, id));
}
