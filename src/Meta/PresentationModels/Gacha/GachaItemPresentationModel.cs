/*
 * Models one entry of the banner list, with its pictures, discount, badge, selection and activity.
 * Click raises OnSelect and marks the entry as selected, but only while it is active.
 * GachaModuleModel listens to OnSelect to change the shown banner, and calls SetActive when the
 * banner expires. An entry knows nothing of its neighbours, so deselecting the previous one is up
 * to the code that holds the collection.
 */
using Pexa.Meta.Models.Gacha;
using Gradient = Pexa.Meta.Models.Profile.Gradient;

namespace Pexa.Meta.PresentationModels;

/// <summary>A banner in the list of banners.</summary>
public interface IGachaItemPresentationModel
{
    int BannerId { get; }
    IObservable<ILabelModel?> DiscountLabel { get; }
    string? ImagePath { get; }
    Gradient? BgGradientColor { get; }
    string? BgImage { get; }
    string? TransparentImage { get; }
    IReadOnlyReactiveProperty<bool> Selected { get; }
    IReadOnlyReactiveProperty<string> State { get; }

    /// <summary>Selects the banner, or tells the player that it has ended.</summary>
    void Click();
    IObservable<BadgeNotificationModel> NotificationModel { get; }
}

public sealed class GachaItemPresentationModel(
    int bannerId,
    GachaSliderVisualSettings visual,
    IToastPublisher toasts,
    IGachaNotificatorUnit badges
) : IGachaItemPresentationModel, IPoolablePresentationModel, ISelectableModel, IDisposable
{
    /// <summary>
    /// The state strings are the names of the enum's members, so renaming a member changes what
    /// State emits.
    /// </summary>
    const string Active = nameof(GachaWindowState.Active);
    const string Inactive = nameof(GachaWindowState.Inactive);

    readonly ReactiveProperty<bool> _selected = new();
    readonly ReactiveProperty<string> _state = new(Active);
    readonly ReactiveEvent<Unit> _onSelect = new();

    public int BannerId => bannerId;
    /// <summary>
    /// Emits one value and completes, since the discount is fixed with the settings: 30 becomes
    /// "-30%", and no discount becomes null.
    /// </summary>
    public IObservable<ILabelModel?> DiscountLabel =>
        Observable.Return(visual.Discount is { } percent ? LabelModel.Literal($"-{percent}%") : null);
    public string? ImagePath => visual.FrontImage;
    public Gradient? BgGradientColor => visual.BgGradient;
    public string? BgImage => visual.BgImage;
    public string? TransparentImage => visual.TransparentImage;
    public IReadOnlyReactiveProperty<bool> Selected => _selected;
    public IReadOnlyReactiveProperty<string> State => _state;
    public IObservable<BadgeNotificationModel> NotificationModel => badges.NewGachaNotificator.GetItemModel(bannerId);
    public PoolableComponentType Type => PoolableComponentType.GachaBannerItem;
    public IObservable<Unit> OnSelect => _onSelect;

    public void Click()
    {
        // An ended banner returns before OnSelect is raised, so the banner shown so far stays
        // selected.
        if (_state.Value == Inactive)
        {
            toasts.Publish(new ToastModel(LabelModel.Alias(GachaModuleModel.ExpiredBannerToastAlias)));
            return;
        }
        _onSelect.Raise();
        Select();
    }

    /// <summary>
    /// Sets the flag alone. It neither raises OnSelect nor checks the state, so calling it doesn't
    /// change the shown banner.
    /// </summary>
    public void Select() => _selected.Value = true;

    public void Deselect() => _selected.Value = false;

    public void SetActive(bool isActive) => _state.Value = isActive ? Active : Inactive;

    public void Dispose()
    {
        _selected.Dispose();
        _state.Dispose();
        _onSelect.Complete();
    }
}
