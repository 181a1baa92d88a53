/*
 * Checks how the menus move from module to module, with the navigator of a running session. A
 * change is a request that takes many frames, so the tests record ModuleLoadingComplete and run
 * the session until it has emitted; Change wraps one request in that wait. What was opened on the
 * way is read from the recorded CurrentModule.
 */
using Engine.Injection;
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.PresentationModels;
using static Pexa.Meta.Models.Navigators.ModuleName;

namespace Pexa.Meta.Tests;

public sealed class NavigatorTests
{
    [Fact]
    public void Back_leads_to_the_lobby_from_every_module_however_it_was_reached()
    {
        using var session = new Session();
        var menus = session.OpenMenus();
        var navigator = menus.Get<IMetaNavigator>();

        // The modules are opened one after another without going back, and the depth stays at 2: a
        // module replaces the one before it instead of piling up. A single Back is therefore
        // enough at the end.
        foreach (var module in Enum.GetValues<ModuleName>().Except([Lobby, QuestsFandraPass]))
        {
            Change(session, menus, () => navigator.ChangeModule(module));
            Assert.Equal(module, navigator.CurrentModule.Value!.ModuleName);
            Assert.Equal(2, navigator.NavigationDepth.Value);
        }
        Change(session, menus, menus.Get<IBackNavigator>().OnBackButtonClick);

        Assert.Equal(Lobby, navigator.CurrentModule.Value!.ModuleName);
        Assert.Equal(1, navigator.NavigationDepth.Value);
    }

    [Fact]
    public void A_change_during_a_wipe_follows_it_and_leaves_no_block()
    {
        using var session = new Session();
        var menus = session.OpenMenus();
        var navigator = menus.Get<IMetaNavigator>();
        var opened = navigator.CurrentModule.Recorded();
        var wipes = navigator.ModuleLoadingComplete.Recorded();
        var block = menus.Get<IUIBlockerDataQueue>().CurrentItem;
        session.Settle();

        navigator.ChangeModule(Shop);
        // Asked for while Shop is still being opened, and then replaced by Profile. Of the waiting
        // requests the last one survives, so there are two wipes for three requests.
        navigator.ChangeModule(Story);
        navigator.ChangeModule(Profile);
        Assert.Equal(MetaNavigator.CHANGE_MODULE_BLOCK_REASON, block.Value?.BlockReason);
        session.Until(() => wipes.Count == 2);

        Assert.Equal([Lobby, Shop, Profile], opened.Select(module => module!.ModuleName));
        // Another block may be in the queue by now, so just this reason is ruled out.
        Assert.NotEqual(MetaNavigator.CHANGE_MODULE_BLOCK_REASON, block.Value?.BlockReason);
    }

    [Fact]
    public void Quick_steps_light_their_target_at_once_and_open_only_the_last()
    {
        using var session = new Session();
        var menus = session.OpenMenus();
        var navigator = menus.Get<IMetaNavigator>();
        var opened = navigator.CurrentModule.Recorded();
        var buttons = menus.Get<IModuleButtonCollectionModel>().Data.Values.ToArray();

        navigator.TrySwitchModuleUp();
        // Enough frames to light the target but not to open it. The second step therefore starts
        // from the lit button and moves on to the one before it, and the first target does not
        // appear among the opened modules.
        session.Frames(10);
        Assert.Equal(buttons[^1], buttons.Single(IsLit));
        Change(session, menus, navigator.TrySwitchModuleUp);

        Assert.Equal([Lobby, buttons[^2].ModuleName], opened.Select(module => module!.ModuleName));
        Assert.Equal(buttons[^2], buttons.Single(IsLit));
        Assert.Null(navigator.QuickSwitchModule.Value);

        static bool IsLit(IModuleButtonModel button) =>
            button.StateProperty.Value == ModuleButtonModel.VisualState.Selected;
    }

    static void Change(Session session, Container menus, Action request)
    {
        // Recorded before the request is made, so that its completion cannot be missed; the list
        // is new for each call.
        var wipes = menus.Get<IMetaNavigator>().ModuleLoadingComplete.Recorded();
        request();
        session.Until(() => wipes.Count > 0);
    }
}
