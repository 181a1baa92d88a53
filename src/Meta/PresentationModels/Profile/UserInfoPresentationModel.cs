/*
 * Builds the text that identifies a player, shows it in a label that can be hidden, and hands it
 * to the platform's sharing. The label starts hidden and needs SetVisibility(true), whereas
 * GetCode and ShareCode ignore visibility.
 */
using Pexa.Meta.Network;
using Pexa.Meta.Platform.Sharing;
using Pexa.Platform;

namespace Pexa.Meta.PresentationModels;

public sealed class UserInfoPresentationModel(
    IReadOnlyStateContainer<Player> state,
    IWorldContainer worldContainer,
    IShare share
) : IUserInfoPresentationModel
{
    readonly ReactiveProperty<bool> _isVisible = new();

    public IObservable<bool> IsVisible => _isVisible;

    /// <summary>
    /// Created on first read and then shared by later readers. It is null while hidden or while the
    /// id is not positive.
    /// </summary>
    public IObservable<ILabelModel?> UserInfoLabel =>
        field ??= state
            .Observe(player => player.PlayerId)
            .CombineLatest(
                _isVisible,
                ILabelModel? (id, isVisible) => id > 0 && isVisible ? LabelModel.Literal(GetCode()) : null
            )
            .Reuse(withBehavior: true);

    /// <summary>
    /// Invariant formatting keeps the id's text the same in every locale.
    /// </summary>
    public string GetCode() => FormattableString.Invariant($"ID: {state.State.PlayerId} {worldContainer.World}");

    public void SetVisibility(bool isVisible) => _isVisible.SetAndTell(isVisible);

    public void ShareCode() => share.ShareText(GetCode());
}

public sealed class UserInfoPresentationModelFactory(
    IReadOnlyStateContainer<Player> state,
    IWorldContainer worldContainer,
    IShare share
) : IUserInfoPresentationModelFactory
{
    public IUserInfoPresentationModel Create() => new UserInfoPresentationModel(state, worldContainer, share);
}
