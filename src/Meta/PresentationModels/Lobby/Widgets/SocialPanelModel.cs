/*
 * Asks the mediator for the pages of one placement, sorts them by SortingOrder and wraps each in a
 * model for its button. The address is chosen by language before the model is made, so a click
 * just logs and opens the address it was given.
 */
using Pexa.Meta.Models.Social;

namespace Pexa.Meta.PresentationModels;

/// <summary>The row of links to the game's pages.</summary>
public interface ISocialPanelModel
{
    CommonCollectionModel GetModels();
}

public sealed class SocialPanelModel(
    IMediator mediator,
    ILocalizationProvider localization,
    IToastPublisher toasts,
    SocialPlacement placement
) : ISocialPanelModel
{
    public CommonCollectionModel GetModels() =>
        new(
            mediator
                .Dispatch(new SocialQuery.GetSocialNetworksSettings(placement))
                .OrderBy(page => page.SortingOrder)
                .Select(page => new SocialNetworkModel(page.Icon, LinkOf(page), toasts, placement))
        );

    /// <summary>
    /// AltUrl is used only when the language is Russian and the page has one; a null or empty
    /// AltUrl leads back to Url.
    /// </summary>
    string LinkOf(SocialNetworkViewModel page) =>
        localization.Language == ExtSystemLanguage.Russian && !string.IsNullOrEmpty(page.AltUrl)
            ? page.AltUrl
            : page.Url;
}

public sealed class SocialNetworkModel(string icon, string url, IToastPublisher toasts, SocialPlacement placement)
    : IPoolablePresentationModel
{
    public PoolableComponentType Type => PoolableComponentType.SocialNetwork;
    public string Icon => icon;
    public SocialPlacement Place => placement;

    public void Click()
    {
        Log.Info($"[Social] Open url: {url}");
        toasts.OpenInBrowser(url);
    }
}
