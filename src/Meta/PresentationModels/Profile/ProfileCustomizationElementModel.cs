/*
 * Describes one tile of a customization item: its preview, an optional label, an optional
 * selection and the badge for unseen items. Input on the tile is forwarded to the selection model,
 * and whoever owns that model reacts to it. The badge stream also watches the pointer, so an item
 * is marked as seen through the same subscription that shows its badge. The reward variant passes
 * no selection, which turns selecting, hovering and badges off.
 */
using Pexa.Meta.Models.Profile;
using CustomizationType = pexaDTO.CustomizationType;

namespace Pexa.Meta.PresentationModels;

/// <summary>The tile of an avatar, a frame or a background.</summary>
public interface IProfileCustomizationElementModel : IPoolablePresentationModel
{
    string? ImagePath { get; }
    Color? Color { get; }
    Gradient? Gradient { get; }

    /// <summary>Null if the tile can't be selected.</summary>
    SelectionPresentationModel? SelectionPresentationModel { get; }
    CustomizationType ElementType { get; }
    LabelModel? Alias { get; }
    bool DecorationFrameNeeded { get; }

    IObservable<BadgeNotificationModel> Notification { get; }
    void Select();
}

public static class DecorationStateHelper
{
    /// <summary>
    /// Only avatars can get the decoration frame; a request for a frame or a background gives
    /// false.
    /// </summary>
    public static bool IsDecorationFrameNeeded(CustomizationType kind, bool requested) =>
        requested && kind == CustomizationType.Avatar;
}

/// <param name="badges">
/// The badges of the section; null for none. Pointing at the tile marks <paramref name="id"/> as seen.
/// </param>
public class ProfileCustomizationElementModel(
    ProfileCustomizationPreview preview,
    CustomizationType kind,
    SelectionPresentationModel? selection,
    bool decorationRequested,
    LabelModel? alias,
    ICustomizationNotificatorUnit? badges = null,
    int id = 0
) : IProfileCustomizationElementModel
{
    public PoolableComponentType Type => PoolableComponentType.ProfileCustomizationElement;
    public string? ImagePath => preview.Image;
    public Color? Color => preview.Color;
    public Gradient? Gradient => preview.Gradient;
    public SelectionPresentationModel? SelectionPresentationModel => selection;
    public CustomizationType ElementType => kind;
    public LabelModel? Alias => alias;
    public bool DecorationFrameNeeded => DecorationStateHelper.IsDecorationFrameNeeded(kind, decorationRequested);

    /// <summary>
    /// Without badges it emits one inactive badge and completes. Otherwise each subscriber gets its
    /// own pair of subscriptions, and pointing at the tile consumes the badge only while someone is
    /// subscribed.
    /// </summary>
    public IObservable<BadgeNotificationModel> Notification =>
        badges == null
            ? Observable.Return(BadgeNotificationModel.Inactive)
            : Observable.Create<BadgeNotificationModel>(observer => new CompositeDisposable(
                badges.GetItemModel(id).Subscribe(observer.OnNext),
                Hovers.Subscribe(_ => badges.NewCustomizationNotificator.Consume(id))
            ));

    /// <summary>
    /// Only entering counts, as leaving emits false and is filtered out. A tile without a selection
    /// never emits, so its badge would not be consumed from here.
    /// </summary>
    IObservable<bool> Hovers => selection?.OnHover.Where(isHovered => isHovered) ?? Observable.Empty<bool>();

    /// <summary>
    /// Does nothing on a tile without a selection, as do Deselect and Hover.
    /// </summary>
    public void Select() => selection?.Select();

    public void Deselect() => selection?.Deselect();

    public void Hover() => selection?.OnHoverEnter();
}

public sealed class RewardProfileCustomizationElementModel(
    ProfileCustomizationPreview preview,
    CustomizationType kind,
    bool decorationRequested,
    LabelModel? alias
) : ProfileCustomizationElementModel(preview, kind, selection: null, decorationRequested, alias);
