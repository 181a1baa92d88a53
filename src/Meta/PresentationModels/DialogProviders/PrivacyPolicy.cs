/*
 * Keeps the player's agreement to the terms, both in the player preferences and as an observable
 * property. SetIAgree queues a popup with an accept button and two links. Accepting stores the
 * answer and then publishes it. Following a link closes the popup and opens the page, and closing
 * the page calls SetIAgree again, so the player returns to a new popup until they accept or leave.
 */
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Pexa.Platform;
using Quorl;

namespace Pexa.Meta.PresentationModels;

public interface IPrivacyPolicy
{
    /// <summary>Whether the player has agreed. The answer is kept for every later start.</summary>
    IReadOnlyReactiveProperty<bool> IsAgree { get; }

    /// <summary>Asks the player to agree.</summary>
    void SetIAgree();
}

public sealed class PrivacyPolicy(
    IDialogDataQueue dialogQueue,
    PlayerPrefsBase playerPrefs,
    ILocalizationProvider localization,
    IAppSettings<TermsOfUseSettings> termsOfUse
) : IPrivacyPolicy, IDisposable
{
    /// <summary>
    /// Starts with the stored answer, so a player who agreed in an earlier run counts as agreed at
    /// once.
    /// </summary>
    readonly ReactiveProperty<bool> _isAgree = new(playerPrefs.GetPrivacyPolicyAgreed());

    public IReadOnlyReactiveProperty<bool> IsAgree => _isAgree;

    public void SetIAgree()
    {
        var links = termsOfUse.Settings;
        var message = new LabelWithUrlModel(
            "terms_of_use_message",
            isAlias: true,
            [Link(links.TermsOfUseUrl, "terms_of_use_url"), Link(links.PolicyUrl, "privacy_policy_url")]
        );
        var accept = new ButtonPresentationModel(
            ButtonType.Primary,
            LabelModel.Alias("terms_of_use_accept_button"),
            UiKeyCommand.Confirm
        );
        var popup = new MessagePopupData(
            LabelModel.Alias("terms_of_use_title"),
            message,
            new PoolableButtonsPresentationModel(accept),
            DialogsQueuePriority.Input
        )
        {
            ShowLeaveButton = true,
        };
        // Both handlers are tied to this popup. As each call of SetIAgree builds a new one,
        // handlers don't pile up on old popups.
        accept.OnClick.Subscribe(_ => Accept()).AddTo(popup);
        message.OnClickUrl.Subscribe(url => OpenUrl(url, popup)).AddTo(popup);
        dialogQueue.Enqueue(popup);
    }

    public void Dispose() => _isAgree.Dispose();

    /// <summary>
    /// Makes rich text in which the address is the link's id and the translated alias is what the
    /// player reads.
    /// </summary>
    string Link(string url, string alias) => $"<link={url}>{localization.Get(alias).Value}</link>";

    void Accept()
    {
        // Stored before it is published, so whoever reacts to IsAgree finds the answer already in
        // the preferences.
        playerPrefs.SetPrivacyPolicyAgreed(true);
        _isAgree.Value = true;
    }

    /// <summary>Opens a linked page. The question returns when the page is closed.</summary>
    void OpenUrl(string url, DialogData popup)
    {
        // The popup makes room for the page first. It isn't reused: SetIAgree builds another when
        // the page closes.
        popup.Close();
        var page = new WebViewDialogData(url);
        page.OnClose.Take(1).Subscribe(_ => SetIAgree()).AddTo(page);
        dialogQueue.Enqueue(page);
    }
}
