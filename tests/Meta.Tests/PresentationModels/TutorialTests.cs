/*
 * Checks the menu tutorial at two levels: which steps are due as the player moves through modules
 * and heroes, and how an arrow on a real button blocks the rest of the screen. Both tests move the
 * tutorial on with MarkTutorialComplete and the shared context, then read recorded conditions or
 * the blocker queue. The first also restarts the session to see that progress was kept.
 */
using Engine.Injection;
using Engine.Scenes;
using Engine.UI;
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.PresentationModels;
using Pexa.Meta.Presenters;

namespace Pexa.Meta.Tests;

public sealed class TutorialTests
{
    [Fact]
    public void The_steps_follow_the_player_and_a_finished_tutorial_stays_finished()
    {
        using var session = new Session();
        var menus = session.OpenMenus();
        var tutorial = menus.Get<IMetaTutorialProvider>();
        var context = menus.Get<IMetaTutorialContext>();
        (int Id, int SubId)[] steps = [(1, 0), (2, 0), (2, 1), (2, 2), (2, 3), (3, 0), (3, 1), (3, 2), (4, 0)];
        // Each condition stays recorded for the whole run, so Due can read its latest value at any
        // point.
        var states = steps.ToDictionary(
            step => step,
            step => tutorial.ObserveTutorialCondition(step.Id, step.SubId).Recorded()
        );

        Assert.Equal([(1, 0)], Due());
        tutorial.MarkTutorialComplete(1);
        Assert.Equal([(2, 0)], Due());
        context.SetModule(ModuleName.Customization);
        context.SetHero(2);
        // Within tutorial 2 the sub-step depends on the module and the hero: hero 2 gives (2, 2),
        // hero 1 gives (2, 1), and (2, 0) is no longer due.
        Assert.Equal([(2, 2)], Due());
        context.SetHero(1);
        Assert.Equal([(2, 1)], Due());
        tutorial.MarkTutorialComplete(2);
        context.SetModule(ModuleName.Lobby);
        Assert.Equal([(3, 0), (3, 2)], Due());

        session.Settle();
        session.Start();
        // The restart needs new menus, so the provider has to be fetched again. Completion of 2
        // was kept, while the tutorial as a whole is unfinished.
        tutorial = session.OpenMenus().Get<IMetaTutorialProvider>();
        Assert.True(tutorial.IsCompleted(2));
        Assert.False(tutorial.IsCompleted());

        IEnumerable<(int, int)> Due() => steps.Where(step => states[step][^1]);
    }

    [Fact]
    public void An_arrow_blocks_all_but_its_button_while_that_can_be_pressed_and_until_it_is()
    {
        using var session = new Session();
        var menus = session.OpenMenus();
        var tutorial = menus.Get<IMetaTutorialProvider>();
        var block = menus.Get<IUIBlockerDataQueue>().CurrentItem;
        tutorial.MarkTutorialComplete(1);
        session.Settle();
        var button = View(menus, "controls/Button", menus.Get<SceneObject>()).Get<Button>()!;
        // Created as a child of the button, which makes that button the one it points at.
        var arrow = View(menus, "tutorial/RoadmapClaim", button.Object).Get<MetaTutorialClickElement>()!;
        Assert.False(arrow.Highlight.Active);

        // The arrow needs both: tutorial 2 behind the player and the roadmap open.
        tutorial.MarkTutorialComplete(2);
        menus.Get<IMetaTutorialContext>().SetModule(ModuleName.Roadmap);
        session.Settle();
        session.Until(() => arrow.Highlight.Active);
        Assert.Equal(MetaTutorialClickElement.BLOCK_INFO, block.Value?.BlockReason);

        // A button that cannot be pressed must release the block, or the player would be stuck
        // with nothing to press.
        button.Interactable = false;
        session.Frames(2);
        Assert.Null(block.Value);

        button.Interactable = true;
        session.Frames(2);
        // A real pointer click, so it also shows that the target is reachable under the block. It
        // completes step 3 and clears arrow and block together.
        session.UI.Pointers.Click(button.Object);
        Assert.True(tutorial.IsCompleted(3));
        Assert.False(arrow.Highlight.Active);
        Assert.Null(block.Value);
    }

    /// <summary>
    /// Injects through prepare, while the view is being created. The parent must already be on a
    /// stage.
    /// </summary>
    static SceneObject View(Container menus, string name, SceneObject parent) =>
        menus.Get<ViewLibrary>().Create(name, parent.Stage!, parent, prepare: menus.Inject);
}
