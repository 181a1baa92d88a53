/*
 * Carries an avatar's picture and frame to the views, alone or with a nickname and two number
 * labels. ObservableAvatar wraps a stream of such avatars, so a view can follow changes by taking
 * each new model. Setting a property on a model raises no notification, so a view that has already
 * read it keeps the old value.
 */
using Engine.Entities;
using Pexa.Meta.Models.Profile;

namespace Pexa.Meta.PresentationModels;

public interface IAvatarPresentationModel
{
    ProfileCustomization AvatarSettings { get; set; }
    ProfileCustomization FrameSettings { get; }
}

public sealed class AvatarPresentationModel(ProfileCustomization avatar, ProfileCustomization frame)
    : IAvatarPresentationModel
{
    public ProfileCustomization AvatarSettings { get; set; } = avatar;
    public ProfileCustomization FrameSettings => frame;
}

public interface IObservableAvatar
{
    IObservable<IAvatarPresentationModel> Avatar { get; }
}

public sealed record ObservableAvatar(IObservable<IAvatarPresentationModel> Avatar) : IObservableAvatar;

public sealed class AvatarWithNicknamePresentationModel(
    IAvatarPresentationModel avatar,
    FixedString64 nickname,
    int? rank = null,
    int? score = null
) : IPoolablePresentationModel
{
    public PoolableComponentType Type => PoolableComponentType.AvatarWithNickname;
    public IAvatarPresentationModel Avatar { get; set; } = avatar;
    public FixedString64 Nickname { get; set; } = nickname;

    /// <summary>The player's rank in the results; null if it is not shown.</summary>
    public ILabelModel? Place { get; set; } = LabelOf(rank);
    public ILabelModel? Score { get; set; } = LabelOf(score);

    /// <summary>
    /// Keeps a missing number apart from zero: null gives no label, while 0 gives a label that
    /// holds 0.
    /// </summary>
    static LabelModel? LabelOf(int? number) => number is { } value ? new LabelModel(value) : null;
}
