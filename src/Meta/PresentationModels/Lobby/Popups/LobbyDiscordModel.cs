/*
 * Compares the player's match count with the one saved in the preferences and, if the dispatched
 * query also agrees, queues a dialog that already holds its link. The dialog's one action opens
 * that link and closes it.
 */
using Pexa.Meta.Configs;
using Pexa.Meta.Configs.Settings;
using Quorl;

namespace Pexa.Meta.PresentationModels;

/// <summary>Invites the player to the community when the rules say so, but
/// not twice without a match in between.</summary>
public sealed class LobbyDiscordModel(
    IAppSettings<UrlSettings> links,
    IDialogDataQueue<FullScreenPopupData> windows,
    PlayerPrefsBase prefs,
    ILocalizationProvider localization,
    IMediator mediator,
    IReadOnlyStateContainer<Player> state,
    IToastPublisher toasts
) : IInitializable
{
    public const string KEY = "DISCORD_POPUP_SHOWN_BATTLE";

    public void Initialize()
    {
        var games = state.State.BattleData.NumberOfGames;
        // The default of -1 differs from a count of 0, so a player without matches or a saved
        // value can still be invited.
        if (!mediator.Dispatch(new EventsQuery.ShowDiscordPopup()) || prefs.GetInt(KEY, -1) == games)
            return;

        prefs.SetInt(KEY, games, saveNow: true);
        var inOwnLanguage = localization.Language == ExtSystemLanguage.Russian ? links.Settings.DiscordRu : null;
        windows.Enqueue(new DiscordDialogData(inOwnLanguage ?? links.Settings.Discord ?? "", toasts));
    }
}

public sealed class DiscordDialogData(string url, IToastPublisher toasts) : FullScreenPopupData
{
    public override FullScreenDialogType DialogType => FullScreenDialogType.DiscordSubscribe;

    public void OpenDiscord()
    {
        toasts.OpenInBrowser(url);
        Close();
    }
}
