/*
 * Checks that scene objects cope with behaviours that change their own object from within a
 * callback: one switches it off while waking, the other destroys the parent while being destroyed.
 */
using Engine.Rendering;
using Engine.Scenes;

namespace Engine.Tests;

public class SceneObjectTests
{
    sealed class Hidden : SceneBehaviour
    {
        public int Shown;

        protected override void OnAwake() => Object.Active = false;

        protected override void OnEnabled() => Shown++;
    }

    sealed class TakesParentAlong : SceneBehaviour
    {
        protected override void OnDestroyed() => Object.Parent?.Destroy();
    }

    [Fact]
    public void What_hides_itself_on_waking_is_not_shown_until_it_is_wanted()
    {
        var dialog = new SceneStage(new RenderScene()).Create("dialog");
        var hidden = dialog.Add<Hidden>();
        Assert.False(hidden.IsRunning);
        dialog.Active = true;
        // A count of 1 shows that OnEnabled waited for the activation; a call on adding as well
        // would make it 2.
        Assert.Equal(1, hidden.Shown);
    }

    [Fact(Timeout = 60_000)]
    public async Task A_child_can_take_its_parent_along()
    {
        var parent = new SceneStage(new RenderScene()).Create("dialog");
        var child = parent.Stage!.Create("button", parent);
        child.Add<TakesParentAlong>();
        // Destroy runs on another thread so that the timeout can end the test if child and parent
        // keep destroying each other.
        await Task.Run(child.Destroy, TestContext.Current.CancellationToken);
        Assert.True(parent.IsDestroyed);
    }
}
