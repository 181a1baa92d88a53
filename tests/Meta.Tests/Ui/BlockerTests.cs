/*
 * Checks how blocks of the user interface queue up and what they keep the player from. A block is
 * built by UIBlockerBuilder, put in the queue with a priority, and stays until it is taken out;
 * one block at a time is in force. The first test watches which one that is, and the second tries
 * mouse, finger and keys on two buttons while different blocks hold.
 */
using Engine.Input;
using Engine.UI;
using Kestro.UIBlocker;
using Pexa.Meta.Infrastructure;

namespace Pexa.Meta.Tests;

public class BlockerTests
{
    sealed class Telling : BlockableGraphicRaycaster
    {
        public string Told = "";

        /// <summary>
        /// Appends, so two refused clicks under one block leave its reason twice.
        /// </summary>
        protected override void HandleBlockedClick(UIBlockData data) => Told += data.BlockReason;
    }

    static UIBlockData All(string reason) => new UIBlockerBuilder().BlockAll().Build(reason);

    [Fact]
    public void The_oldest_block_of_the_highest_priority_is_in_force()
    {
        using var menu = new Menu();
        var blocks = menu.Services.Get<IUIBlockerDataQueue>();
        var seen = "";
        // A dash stands for no block, and the first one comes on subscribing.
        using var watching = blocks.CurrentItem.Subscribe(block => seen += block?.BlockReason ?? "-");
        var a = All("a");
        var b = All("b");
        var c = All("c");
        var d = All("d");
        // Traced: a takes force, b and c wait behind it, d overtakes by its priority. Then d's end
        // brings a back, followed by b, c and none.
        blocks.Enqueue(a, UIBlockQueuePriority.Dialog);
        blocks.Enqueue(b, UIBlockQueuePriority.Dialog);
        blocks.Enqueue(c, UIBlockQueuePriority.Default);
        blocks.Enqueue(d, UIBlockQueuePriority.System);
        // A block that is still queued can't be queued again.
        Assert.Throws<InvalidOperationException>(() => blocks.Enqueue(a, UIBlockQueuePriority.Dialog));
        // The second a is already gone, and releasing it again changes nothing.
        foreach (var block in new[] { d, a, a, b, c })
            new DataProviderDisposableGeneric<UIBlockData>(blocks, block).Dispose();
        Assert.Equal("-adabc-", seen);
    }

    [Fact]
    public void What_is_blocked_is_out_of_reach_for_mouse_fingers_and_keys()
    {
        using var menu = new Menu();
        var blocks = menu.Services.Get<IUIBlockerDataQueue>();
        var raycaster = menu.Canvas.Object.Add<Telling>();
        var clicks = "";
        // The raycaster was added by hand, so it gets its services here.
        menu.Services.Inject(raycaster);
        var (left, right) = (Button("l", -200), Button("r", 200));
        menu.Click(-200);

        var request = All("request");
        blocks.Enqueue(request, UIBlockQueuePriority.Network);
        menu.Tap(Key.Enter);
        menu.Tap(Key.RightArrow);
        menu.Tap(Key.Enter);
        menu.Click(-200);
        var finger = menu.Devices.Fingers[0];
        finger.Position = menu.Devices.MousePosition;
        finger.IsDown = true;
        menu.Frames(3);
        finger.IsDown = false;
        menu.Frames(3);
        // The mouse and the finger each report a refused click; the keys press nothing and report
        // nothing.
        Assert.Equal(("l", "requestrequest"), (clicks, raycaster.Told));

        blocks.Dequeue(request);
        // Presses the left button, which shows that the arrow key didn't move the selection during
        // the block.
        menu.Tap(Key.Enter);
        blocks.Enqueue(new UIBlockerBuilder().AddToBlocked(left.Object).Build("left"), UIBlockQueuePriority.Default);
        // The left button is now blocked, so the selection can't go there and Enter presses the
        // right one.
        menu.Tap(Key.LeftArrow);
        menu.Tap(Key.Enter);
        menu.Click(200);
        Assert.Equal("llrr", clicks);
        // The canvas brings its children along, so the right button would be both blocked and
        // unblocked.
        Assert.Throws<InvalidOperationException>(() =>
            new UIBlockerBuilder().AddToBlocked(right.Object).AddToUnblocked(menu.Canvas.Object, includeChilds: true)
        );

        var all = new UIBlockerBuilder().AddToBlocked(menu.Canvas.Object, includeChilds: true).Build("all");
        // Takes out the canvas alone; its children stay blocked.
        all.RemoveFromBlocked(menu.Canvas.Object, includeChild: false);
        Assert.Equal((false, true), (all.Blocks(menu.Canvas.Object), all.Blocks(left.Object)));
        all.RemoveFromBlocked(menu.Canvas.Object, includeChild: true);
        Assert.Empty(all.Blocked);

        Button Button(string name, float x)
        {
            var button = menu.Add(name, x).Add<Box>().Object.Add<Button>();
            button.Clicked.Subscribe(_ => clicks += name);
            return button;
        }
    }
}
