/*
 * Measures menus at the level of the interface itself, without a game host: a screen that is made
 * and destroyed, a grid of 400 elements, and a list of 10,000 rows. Start gives each row a fresh
 * interface, view library and canvas, and Frame turns a frame number into the time that the
 * interface is stepped with. The rows count their frames themselves and call ui.Frame directly.
 * Names feeds the list and keeps the cells that it gives back for later use.
 */
using System.Numerics;
using Engine.Content;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.Scenes;
using Engine.UI;

namespace Pexa.Bench;

/// <summary>Measures what menus cost the main thread.</summary>
static class MenuRows
{
    /// <summary>
    /// Menu throws if its canvas ends with more batches than this; exactly 30 still passes.
    /// </summary>
    const int MaxDraws = 30;

    /// <summary>
    /// Cells go round between View and Release, so a new one is created only while none is idle.
    /// That lets a long scroll run without allocating once enough cells exist.
    /// </summary>
    sealed class Names(ViewLibrary views, Canvas canvas) : IListSource
    {
        readonly Stack<ListCell> _idle = [];

        public int Count() => 10_000;

        /// <summary>
        /// Heights repeat as 58, 66, 74, so the list can't reckon with one fixed row height. All
        /// rows together are 659,992 high.
        /// </summary>
        public float Size(int index) => 58 + index % 3 * 8;

        public ListCell View(int index)
        {
            if (!_idle.TryPop(out var cell))
                cell = views.Create("gallery/Row", canvas.Stage, canvas.Object).GetOrAdd<ListCell>();
            // A reused cell still shows its former row, so the text is set for new and old cells
            // alike.
            cell.Object.Find<Label>()!.Set(index);
            return cell;
        }

        public void Release(ListCell cell)
        {
            cell.Object.Active = false;
            _idle.Push(cell);
        }
    }

    static (UserInterface ui, ViewLibrary views, Canvas canvas) Start()
    {
        var content = ContentFolder.Find();
        var ui = new UserInterface(new RenderScene(), new InputDevices(), content);
        return (ui, new ViewLibrary(ui), ui.Stage.Create("Menu").Add<Canvas>());
    }

    /// <summary>
    /// Frame 60 stands for second 1.0 with a step of 1/60 s, so time depends on the number alone
    /// and not on the real clock.
    /// </summary>
    static FrameTime Frame(long number) => new(number, number / 60.0, 1 / 60f, number / 60.0, 1 / 60f);

    [Row]
    static void MenuOpens(Measure measure)
    {
        var (ui, views, canvas) = Start();
        measure.Within(
            "a full screen of controls is made, painted and destroyed",
            () =>
            {
                var screen = views.Create("gallery/controls", ui.Stage, canvas.Object);
                // The frame has to come between creation and destruction, or the cost of painting
                // the new controls would be missing from the sample.
                ui.Frame(Frame(1));
                screen.Destroy();
            },
            TimeSpan.FromMilliseconds(16),
            mayAllocate: true
        );
    }

    [Row]
    static void Menu(Measure measure)
    {
        var (ui, views, canvas) = Start();
        var grid = ui.Stage.Create("Grid", canvas.Object);
        grid.Add<RectTransform>().Fill();
        var group = grid.Add<GridGroup>();
        group.CellSize = new Vector2(150, 60);
        group.Spacing = new Vector2(4);
        // Each purse is a plate, a picture and a text; with a button on every other one that makes 400 elements.
        var labels = new List<Label>();
        for (var i = 0; i < 80; i++)
        {
            var purse = views.Create("controls/Purse", ui.Stage, grid);
            labels.Add(purse.Find<Label>()!);
            // Two boxes join the three elements of each purse: 80 purses of 5 make the 400
            // elements in the name of the measurement.
            for (var more = 0; more < 2; more++)
            {
                var spot = ui.Stage.Create("Spot", purse);
                spot.Add<RectTransform>().SizeDelta = new Vector2(20);
                spot.Add<Box>();
            }
        }
        var frame = 0L;
        // The first layout and painting happen in these frames, so the next measurement sees a
        // menu in which nothing changes.
        for (var i = 0; i < 5; i++)
            ui.Frame(Frame(++frame));
        measure.Within(
            "400 elements, 80 labels: nothing changes",
            () => ui.Frame(Frame(++frame)),
            TimeSpan.FromMilliseconds(1)
        );
        measure.Within(
            "the same: a tenth changes",
            () =>
            {
                frame++;
                for (var i = 0; i < 8; i++)
                {
                    // Eight labels in a row change per frame, and the window moves on by eight:
                    // frame 7 takes labels 56 to 63, frame 10 begins again at 0. After ten frames
                    // each of the 80 has had its turn.
                    var label = labels[(int)((frame * 8 + i) % labels.Count)];
                    label.Set(frame * 97 % 1_000_000);
                    var purse = label.Object.Parent!;
                    // Only direct children with a Box get a new radius, from 0 to 9; the others
                    // are passed over. The purse's own box follows below with 20 to 26.
                    for (var part = 0; part < purse.Children.Count; part++)
                        if (purse.Children[part].Get<Box>() is { } box)
                            box.Radius = frame % 10;
                    purse.Get<Box>()!.Radius = 20 + frame % 7;
                }
                // The number was already raised at the top of the action, so it is not raised
                // again here.
                ui.Frame(Frame(frame));
            },
            TimeSpan.FromMilliseconds(3)
        );
        // Counts the batches that the last measured frame left behind, so this check must follow
        // the measurements.
        if (canvas.Picture.Batches.Count > MaxDraws)
            throw new InvalidOperationException(
                $"{canvas.Picture.Batches.Count} draws for one menu; at most {MaxDraws} are wanted."
            );
    }

    [Row]
    static void LongList(Measure measure)
    {
        var (ui, views, canvas) = Start();
        var area = ui.Stage.Create("Area", canvas.Object);
        area.Add<RectTransform>().SizeDelta = new Vector2(400, 600);
        var content = ui.Stage.Create("Content", area).Add<RectTransform>();
        // Both anchors lie on the top edge and the pivot is at the top centre, so the content
        // takes the width of the area and extends downwards from its top.
        content.AnchorMin = new Vector2(0, 1);
        content.AnchorMax = Vector2.One;
        content.Pivot = new Vector2(0.5f, 1);
        content.SizeDelta = default;
        area.Add<ScrollRect>().Content = content;
        area.Add<Mask>();
        var list = area.Add<RecyclingList>();
        list.Source = new Names(views, canvas);
        var (frame, at) = (0L, 0f);
        // 3000 steps of 31 scroll to 93,000. By then the pool of cells has filled, which matters
        // because the measurement below fails on allocation.
        for (var i = 0; i < 3000; i++)
            Scroll();
        measure.Within("a list of 10,000 rows scrolls by half a row", Scroll, TimeSpan.FromMilliseconds(1));

        void Scroll()
        {
            // 31 is about half of the mean row height of 66. Going back to the start at 500,000
            // keeps the position well within the 659,992 of the whole list.
            at = (at + 31) % 500_000;
            list.ScrollPosition = at;
            ui.Frame(Frame(++frame));
        }
    }
}
