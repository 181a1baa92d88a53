/*
 * Runs console cheat commands that act on the interface and checks what the player would then see:
 * dialogs, toasts, the preloader, the UI block, failed ads and the test store. Each test opens the
 * menus through OpenQuietMenus, which also completes the tutorials, and the dialog tests take the
 * queue from the container it returns. A test then issues a command, lets the session run until
 * the expected state is reached, and reads the dialog or the screen. The queue has one current
 * item, so a dialog has to be closed before the next can be waited for.
 */
using Engine.Injection;
using Engine.UI.Journeys;
using Pexa.Meta.Operations;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.State;

namespace Pexa.Meta.Tests;

public sealed class InterfaceCheatTests
{
    [Fact]
    public void Each_dialog_command_shows_its_dialog()
    {
        using var session = new Session();
        var dialogs = OpenQuietMenus(session).Get<IDialogDataQueue>();
        // The offer is added first because the command that shows the offer dialog names none
        // itself.
        session.Cheat("User/AddPromoOffer", ("ID", 9003));

        Shows<OfferDialogData>("UI/Show Offer Dialog").TriggerAction(OfferDialogData.Actions.Close);
        Shows<StoryChapterCompletedDialogData>("Story/ShowStoryChapterCompletePopup").Close();
        Shows<RewardsDialogData>("Dialogs/ShowQuestProgressPopup").Close();
        Shows<WebViewDialogData>("Dialogs/ShowWebViewDialog", ("URL", "http://127.0.0.1:1/")).Close();
        // TryCheat hands back the command's error text, so the refusal of a file URL can be read
        // and no dialog is waited for.
        Assert.StartsWith("URL takes", session.TryCheat("Dialogs/ShowWebViewDialog", ("URL", "file:///etc/passwd")));

        Assert.Equal("ban_title", Message("Dialogs/ShowNetworkError", ("Error", "ban"), ("Error code", 0)));
        // The first configured alias will do: it gets the general network title, while "ban" has a
        // title of its own and the bare code -1 ends in title_error.
        var error = session.Get<ErrorAliasesConfig>().Aliases.Keys.First();
        Assert.Equal("title_network_error", Message("Dialogs/ShowNetworkError", ("Error", error)));
        Assert.Equal("title_error", Message("Dialogs/ShowNetworkError", ("Error code", -1)));
        Assert.Equal(
            "Ad creatives",
            Message("Advertising/LaunchTestSuite", ("Test suite type", "ApplovinCreativeDebugger"))
        );
        // An empty label removes the first button. Message insists on a single button and presses
        // it, so the console has to report button 2.
        Assert.Equal("Lorem ipsum", Message("Dialogs/ShowFakeMessagePopup", ("Button 1 Label", "")));
        Assert.Contains("Button 2 pressed", session.ConsoleLines());
        // A step count of 0 still gives a dialog with one step.
        Assert.Single(Shows<TutorialDialogData>("Dialogs/ShowTutorialDialog", ("Step Count", 0)).Steps);

        // Waits for an empty queue before the command. Without that, a popup still closing could
        // be taken for the new one, as several calls in a row expect the same type.
        T Shows<T>(string path, params (string, object)[] values)
        {
            session.Until(() => dialogs.CurrentItem.Value == null);
            session.Cheat(path, values);
            session.Until(() => dialogs.CurrentItem.Value is T);
            session.Frames(5);
            return (T)(object)dialogs.CurrentItem.Value!;
        }

        string? Message(string path, params (string, object)[] values)
        {
            var popup = Shows<MessagePopupData>(path, values);
            Assert.Single(popup.PoolableButtonsModel.ButtonModels).Click();
            popup.Close();
            return popup.TitleLabelModel!.LabelValue;
        }
    }

    [Fact]
    public void Invented_progress_claims_no_quest()
    {
        using var session = new Session();
        var menus = OpenQuietMenus(session);
        var quests = session.Player.QuestData.GetQuests(QuestType.DAILY_QUEST).Select(quest => quest.Id).ToList();
        var finished = quests.ToDictionary(id => id, id => session.Ask(new QuestsQuery.GetQuestCondition(id)));
        var window = new RewardsDialogData(
            menus.Get<RewardWindowServices>(),
            quests.ToDictionary(id => id, _ => 0),
            finished
        );

        menus.Get<IDialogDataQueue>().Enqueue(window);
        // A claim that must not happen leaves no state to wait for, so a fixed run of frames gives
        // the window its chance to make one.
        session.Frames(300);

        Assert.DoesNotContain(quests, id => session.Player.IsQuestClaimed(id));
    }

    [Fact]
    public void Block_preloader_toast_share_and_tutorials_obey()
    {
        using var session = new Session();
        var menus = OpenQuietMenus(session);
        var screen = new ScreenReader(session.UI);
        Assert.True(menus.Get<IMetaTutorialProvider>().IsCompleted());

        session.Cheat("UI/BlockAllUI");
        // Blocking twice and unblocking once shows that blocks do not add up; if they were
        // counted, the wait for the unblocked state would not end.
        session.Cheat("UI/BlockAllUI");
        Assert.True(session.IsBlocked());
        session.Console().ToggleConsoleComponents();
        session.Frames(2);
        // The console has to stay usable under the block, as the command that lifts it is given
        // there.
        Assert.True(screen.CanPress(screen.Named("Bar/Hide").Single()));
        session.Cheat("UI/BlockAllUI", ("Block ui", false));
        session.Until(() => !session.IsBlocked());

        session.Cheat("UI/ShowToast");
        session.Until(() => screen.WithText("Test toast").Any());
        session.Cheat("User/ShareText", ("Text", "Come and play"));
        Assert.Equal("Come and play", session.Devices.Clipboard.Text);

        session.Cheat("UI/ShowPreloader", ("Show progress", true));
        Assert.True(session.Get<IPreloaderProvider>().IsPreloaderShown);
        session.Cheat("UI/ShowPreloader", ("Show preloader", false));
        session.Until(() => !session.Get<IPreloaderProvider>().IsPreloaderShown);
    }

    [Fact]
    public void Ads_that_fail_count_as_shown_and_a_test_purchase_opens_the_store()
    {
        using var session = new Session();
        var dialogs = OpenQuietMenus(session).Get<IDialogDataQueue>();

        session.Cheat("Payment/TestPurchase", ("InApp", "rubies_100"));
        var rubies = session.Balance(SessionEconomy.Ruby);
        // The purchase waits for this answer, so the balance read just before it is the unpaid
        // one.
        session.Answer(TestStoreAnswer.Cancel);
        Assert.Equal(rubies, session.Balance(SessionEconomy.Ruby));

        session.Get<StandInSettings>().AdsFailToShow = true;
        session.Cheat("Advertising/ShowVideoAd", ("Placement", "AdShopBonusReward"), ("Number of ads", 3));
        // The condition also acts: each time it is polled it clicks and closes a failure popup, so
        // that the popups of the three attempts do not pile up. The last line reads 3/3 although
        // the ads failed to show.
        session.Until(() =>
        {
            if (dialogs.CurrentItem.Value is MessagePopupData failure)
            {
                failure.PoolableButtonsModel.ButtonModels[0].Click();
                failure.Close();
            }
            return session.ConsoleLines().Any(line => line.StartsWith("[ShowVideoAdCommand] Ad shown 3/3 times."));
        });
    }

    /// <summary>
    /// Completes the tutorials from 1 up to and including LastId, so that none gets in the way of
    /// the dialogs and buttons under test.
    /// </summary>
    static Container OpenQuietMenus(Session session)
    {
        var menus = session.OpenMenus();
        for (var id = 1; id <= MetaTutorialPremadeConditionsProvider.LastId; id++)
            session.Cheat("User/SetTutorialStateCheat", ("Tutorial id", id), ("IS Completed", true));
        return menus;
    }
}
