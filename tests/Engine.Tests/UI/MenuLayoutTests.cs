/*
 * Checks where rectangles end up, both from their own anchors and when a row, column or grid
 * places them. A test builds a small tree on a simulated screen, then reads sizes and positions.
 * Anchors and offsets show at once, but groups and fitters place their entries when a frame runs,
 * so those tests call Frame after each change and before reading.
 */
using System.Numerics;
using Engine.Content;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.Scenes;
using Engine.UI;

namespace Engine.Tests;

public class MenuLayoutTests
{
    [Fact]
    public void Rectangles_follow_anchors_offsets_turns_and_their_parent()
    {
        using var screen = new Screen();
        var parent = screen.Add("Parent", new Vector2(400, 200));
        var child = screen.Add("Child", new Vector2(-20, -10), parent.Object);
        // The anchors span the left half of the parent, 200 by 200. The size given at creation is
        // added to that: 200 - 20 = 180 and 200 - 10 = 190, centred 100 left of the parent's
        // middle.
        child.AnchorMin = Vector2.Zero;
        child.AnchorMax = new Vector2(0.5f, 1);
        Assert.Equal(new Vector2(180, 190), child.Size);
        Assert.Equal(new Vector2(-100, 0), child.LocalPosition);

        // Only the upper right corner moves. The lower left stays 10 and 5 inside, which leaves
        // 200 - 10 = 190 and 200 - 5 - 20 = 175.
        child.OffsetMax = new Vector2(0, -20);
        Assert.Equal((new Vector2(190, 175), new Vector2(10, 5)), (child.Size, child.OffsetMin));

        parent.AnchoredPosition = new Vector2(100, 0);
        parent.Scale = new Vector3(2, 2, 1);
        parent.Rotation = new Vector3(0, 0, 90);
        var corners = new Vector3[4];
        parent.WorldCorners(corners);
        // The lower left corner (-200, -100) doubles to (-400, -200), turns by 90 degrees to (200,
        // -400), and is added to the parent's middle at (600, 250).
        Assert.True(Vector3.Distance(new Vector3(800, -150, 0), corners[0]) < 0.01f, corners[0].ToString());
        // Twenty units up on the screen are undone by the turn and halved by the scale, which
        // gives 10 along the parent's own x. Here y counts upwards.
        Assert.True(
            parent.ScreenToLocal(new Vector2(600, 250 + 20), out var local)
                && Vector2.Distance(local, new Vector2(10, 0)) < 0.01f
        );

        screen.Canvas.Object.Get<RectTransform>()!.SetSize(0, 600);
        Assert.Equal(600, screen.Canvas.Rect.Size.X);
    }

    /// <summary>Three entries want to be 100, 50 and 60 wide, and can do with half of that. The expected text gives the
    /// start and the width of each.</summary>
    [Theory]
    [InlineData(320, 0, Alignment.UpperLeft, "10:100 120:50 180:60")]
    [InlineData(320, 0, Alignment.UpperRight, "80:100 190:50 250:60")]
    [InlineData(320, 1, Alignment.UpperLeft, "10:100 120:120 250:60")]
    [InlineData(145, 0, Alignment.UpperLeft, "10:50 70:25 105:30")]
    public void A_row_shares_its_space(float space, float flexible, Alignment alignment, string expected)
    {
        using var screen = new Screen();
        var row = screen.Add("Row", new Vector2(space, 50));
        var group = row.Object.Add<HorizontalGroup>();
        group.Spacing = 10;
        group.Padding = new Vector4(10, 5, 10, 5);
        group.Alignment = alignment;
        foreach (var width in (float[])[100, 50, 60])
        {
            var element = screen.Add("Entry", new Vector2(1), row.Object).Object.Add<LayoutElement>();
            element.MinSize = new Vector2(width / 2, 0);
            element.PreferredSize = new Vector2(width, 20);
            if (width == 50)
                element.FlexibleSize = new Vector2(flexible, -1);
        }
        // Padding and spacing take 20 + 20 = 40. Of 320 that leaves 280 for the 210 wanted; the
        // spare 70 shifts the row when aligned right, or widens the flexible entry from 50 to 120.
        // Of 145 it leaves 105, exactly the sum of the smallest widths.
        screen.Frame();
        // Positions are those of the entries' middles, measured from the row's middle, so half of
        // each width turns them into left edges counted from the row's own left edge.
        Assert.Equal(
            expected,
            string.Join(
                ' ',
                row.Object.Children.Select(child => child.Get<RectTransform>()!)
                    .Select(rect => $"{rect.LocalPosition.X - rect.Size.X / 2 + row.Size.X / 2:0}:{rect.Size.X:0}")
            )
        );
    }

    [Fact]
    public void A_column_fits_its_content_and_follows_what_comes_and_goes()
    {
        using var screen = new Screen();
        var column = screen.Add("Column", new Vector2(200, 10));
        // The entries keep their own heights of 30 and 40, and the fitter makes the column as high
        // as their sum.
        column.Object.Add<VerticalGroup>().ControlsHeight = false;
        column.Object.Add<SizeFitter>().Height = FitMode.Preferred;
        var first = screen.Add("First", new Vector2(50, 30), column.Object);
        var second = screen.Add("Second", new Vector2(50, 40), column.Object);
        screen.Frame();
        Assert.Equal((70f, 20f, -15f), (column.Size.Y, first.LocalPosition.Y, second.LocalPosition.Y));

        // An inactive entry takes no room, so the column shrinks to the second entry, which then
        // sits in its middle.
        first.Object.Active = false;
        screen.Frame();
        Assert.Equal((40f, 0f), (column.Size.Y, second.LocalPosition.Y));

        var grid = column.Object.Parent!.Stage!.Create("Grid", screen.Canvas.Object);
        grid.Add<RectTransform>().SizeDelta = new Vector2(230, 300);
        var cells = grid.Add<GridGroup>();
        cells.CellSize = new Vector2(70);
        cells.Spacing = new Vector2(10);
        for (var i = 0; i < 4; i++)
            screen.Add($"{i}", new Vector2(1), grid);
        screen.Frame();
        // Three cells of 70 with two gaps of 10 fill the width of 230 exactly, so the fourth
        // starts a second line: x is -115 + 35 and y is 150 - 80 - 35.
        Assert.Equal(new Vector2(-80, 35), grid.Children[3].Get<RectTransform>()!.LocalPosition);
    }

    [Fact]
    public void A_row_that_changed_in_its_pool_is_laid_out_when_it_comes_back_to_the_canvas()
    {
        using var screen = new Screen();
        var row = screen.Add("Row", new Vector2(300, 50));
        row.Object.Add<HorizontalGroup>();
        var entry = screen.Add("Entry", new Vector2(1), row.Object);
        var wanted = entry.Object.Add<LayoutElement>();
        wanted.PreferredSize = new Vector2(120, 20);
        screen.Frame();

        row.Object.Active = false;
        row.Object.SetParent(screen.UI.Stage.Create("Pool"));
        screen.Frame();
        // The change happens while the row is inactive and outside the canvas, where no layout
        // reaches it. It has to be remembered until the row is back, or the entry would keep its
        // width of 120.
        wanted.PreferredSize = new Vector2(80, 20);
        row.Object.Active = true;
        row.Object.SetParent(screen.Canvas.Object);
        screen.Frame();
        Assert.Equal(80, entry.Size.X);
    }
}
