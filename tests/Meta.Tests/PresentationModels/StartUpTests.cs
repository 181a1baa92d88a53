/*
 * Plays the start of the game with real scenes, from the first dialog to the lobby, and once with
 * the menus skipped. Next waits for a dialog of a given type, which the test then answers as a
 * player would. WaitForLobby waits for the menu scene and for the preloader to go. One session can
 * be started twice, which shows what a returning player is asked.
 */
using Pexa.Meta.Configs;
using Pexa.Meta.Models;
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.Operations;
using Pexa.Meta.Platform.Audio;
using Pexa.Meta.PresentationModels;

namespace Pexa.Meta.Tests;

public sealed class StartUpTests
{
    [Fact]
    public void A_new_player_accepts_the_terms_and_names_himself_and_is_not_asked_again()
    {
        using var session = new Session(withScenes: true);
        var dialogs = session.Get<IDialogDataQueue>();

        var terms = Next<MessagePopupData>(session);
        Assert.True(session.Get<IPreloaderProvider>().IsPreloaderShown);
        // Until the terms are accepted nobody is logged in, though the preloader and the audio are
        // already up.
        Assert.Empty(session.Servers.Meta.Online);
        Assert.True(session.Get<AudioReadyProvider>().IsReady.Value);
        terms.PoolableButtonsModel.ButtonModels.Single().Click();
        // The test removes the answered dialog itself to make room for the one that asks for the
        // name.
        dialogs.Dequeue(terms);

        var name = Next<InputPopupData>(session);
        Assert.False(name.ValidateInput("W"));
        Assert.Equal([true], name.TryApplyInput("Wobble").Recorded());
        dialogs.Dequeue(name);
        WaitForLobby(session);
        Assert.Equal("Wobble", session.ServerPlayer.DisplayName);

        // Second start of the same session: no dialog is answered this time, so the lobby must be
        // reached without any.
        session.Start();
        WaitForLobby(session);
    }

    [Fact]
    public void A_run_that_skips_the_menus_loads_without_a_login_and_has_no_training()
    {
        using var session = new Session(c => c.Given(new SessionOptions { SkipsMeta = true }), withScenes: true);
        Next<MessagePopupData>(session).PoolableButtonsModel.ButtonModels.Single().Click();

        session.Until(() => session.Get<AudioReadyProvider>().IsReady.Value);
        Assert.Empty(session.Servers.Meta.Online);
        // Counted as completed although no login has supplied any progress.
        Assert.Equal(FightTutorialProgress.Completed, session.Ask(new TutorialQuery.GetFightTutorialProgress()));
    }

    static T Next<T>(Session session)
        where T : BaseDialogData
    {
        var current = session.Get<IDialogDataQueue>().CurrentItem;
        // The dialog arrives some time after start, so the front of the queue is polled; the cast
        // below can then rely on the type.
        session.Until(() => current.Value is T);
        return (T)current.Value!;
    }

    static void WaitForLobby(Session session)
    {
        var menus = session.Get<ISceneLoader<MetaSceneLoader.Data>>();
        session.Until(() => menus.Scene != null);
        // The navigator comes from the container of the loaded scene, so this can be asked only
        // once the scene exists.
        Assert.Equal(
            ModuleName.Lobby,
            menus.Scene!.Context!.Container.Get<IMetaNavigator>().CurrentModule.Value!.ModuleName
        );
        session.Until(() => !session.Get<IPreloaderProvider>().IsPreloaderShown); // it waits for the hero
        Assert.Equal(EnterPointSceneLoader.SceneName, session.Get<ISceneHistoryHolder>().PrevScene);
    }
}
