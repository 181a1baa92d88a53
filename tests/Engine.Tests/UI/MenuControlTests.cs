/*
 * Drives controls with a simulated pointer, keyboard and gamepad, and checks hit order, focus,
 * text editing, list recycling and the messages for faulty views. Input is written into the
 * screen's devices and takes effect when a frame runs, so a key tap needs one frame with the key
 * down and another with it up. The view tests go through Build instead, which loads a JSON text
 * from a temporary content folder and lets the exception out.
 */
using System.Numerics;
using Engine.Content;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.Scenes;
using Engine.UI;

namespace Engine.Tests;

public class MenuControlTests
{
    [Fact]
    public void Pointers_reach_the_topmost_control_and_clicks_need_down_and_up_on_it()
    {
        using var screen = new Screen();
        var clicks = new List<string>();
        Button Add(string name, Vector2 position, SceneObject? parent = null)
        {
            var rect = screen.Add(name, new Vector2(100), parent);
            rect.AnchoredPosition = position;
            rect.Object.Add<Box>();
            var button = rect.Object.Add<Button>();
            button.Clicked.Subscribe(_ => clicks.Add(name));
            return button;
        }
        var below = Add("below", default);
        var above = Add("above", new Vector2(60, 0));
        screen.Click(-20, 0);
        // Here the two buttons overlap: one spans -50 to 50 and the other 10 to 110. The one added
        // later lies on top and takes the click alone.
        screen.Click(30, 0);
        Assert.Equal(["below", "above"], clicks);

        clicks.Clear();
        screen.Point(-20, 0);
        screen.Point(-20, 0, down: true);
        // The pointer goes down on one button and comes up on the other, which clicks neither.
        screen.Point(90, 0);
        Assert.Empty(clicks);

        above.Interactable = false;
        // A button that can't be used still stops the pointer, so this click is lost. Only once
        // its group lets pointers through does the next click reach the button beneath, which is
        // why a single entry is expected.
        screen.Click(30, 0);
        var group = above.Object.Add<CanvasGroup>();
        group.BlocksPointer = false;
        screen.Click(30, 0);
        Assert.Equal(["below"], clicks);

        // What a mask cuts off can't be touched.
        var mask = screen.Add("Mask", new Vector2(50));
        mask.AnchoredPosition = new Vector2(-300, 0);
        mask.Object.Add<Mask>();
        Add("masked", default, mask.Object);
        // The button spans -350 to -250 but the mask shows only -325 to -275, so -340 misses and
        // -310 hits.
        screen.Click(-340, 0);
        screen.Click(-310, 0);
        Assert.Equal(["below", "masked"], clicks);
    }

    [Fact]
    public void Canvases_within_others_keep_their_order_and_hide_with_what_holds_them()
    {
        using var screen = new Screen();
        var holder = screen.Add("Holder", new Vector2(100));
        var above = screen.Add("Above", new Vector2(100), holder.Object).Object;
        var canvas = above.Add<Canvas>();
        canvas.OverridesSorting = true;
        canvas.SortingOrder = 5;
        above.Add<Box>();
        // This box comes later in the tree and would lie on top, were it not for the sorting order
        // of 5 on the inner canvas.
        screen.Add("Later", new Vector2(100)).Object.Add<Box>();
        screen.Frame();
        // Each picture holds the four vertices of its own box: the inner canvas paints into its
        // own picture, not into that of the canvas around it.
        Assert.Equal((4, 4, 5), (canvas.Picture.Count, screen.Canvas.Picture.Count, canvas.Picture.Order));
        var hits = new List<PointerHit>();
        screen.UI.Pointers.HitsAt(new Vector2(500, 250), hits);
        Assert.Equal(["Above", "Later"], hits.Select(hit => hit.Object.Name));

        var group = holder.Object.Add<CanvasGroup>();
        group.Alpha = 0;
        screen.Frame();
        Assert.Equal(0, canvas.Picture.Count);

        // A sign in the world is hit where the camera shows it.
        screen.UI.Stage.Picture.Cameras.Add(new Camera { Position = new Vector3(0, 0, -10) });
        var sign = screen.UI.Stage.Create("Sign").Add<Canvas>();
        sign.Mode = CanvasMode.World;
        sign.Object.Local.Position = new Vector3(3, 1, 2);
        sign.Object.Local.Scale = 0.01f;
        screen.Frame();
        // The point goes to the screen through the camera and back, so the two conversions must
        // undo each other despite the sign's place and its scale of 0.01.
        Assert.True(sign.FromScreen(sign.ToScreen(new Vector2(30, -20)), out var point));
        Assert.True(Vector2.Distance(new Vector2(30, -20), point) < 0.01f, point.ToString());
    }

    [Fact]
    public void Keys_and_pads_move_the_focus_and_press()
    {
        using var screen = new Screen();
        var clicks = new List<int>();
        for (var i = 0; i < 4; i++)
        {
            // A for loop has one variable for all its rounds, so each handler needs its own copy;
            // otherwise all of them would add 4.
            var number = i;
            var rect = screen.Add($"{i}", new Vector2(80, 40));
            // Two columns and two rows: 0 and 1 above, 2 and 3 below.
            rect.AnchoredPosition = new Vector2(i % 2 * 100, i / 2 * -60);
            rect.Object.Add<Button>().Clicked.Subscribe(_ => clicks.Add(number));
        }
        void Tap(Key key)
        {
            screen.Devices.Set(key, true);
            screen.Frame();
            screen.Devices.Set(key, false);
            screen.Frame();
        }
        // The first arrow has no focus to move from and lands on 0. Right then leads to 1 and down
        // from there to 3, each pressed in turn.
        foreach (var key in (Key[])[Key.DownArrow, Key.Enter, Key.RightArrow, Key.Enter, Key.DownArrow, Key.Space])
            Tap(key);
        Assert.Equal([0, 1, 3], clicks);

        var pad = screen.Devices.Gamepads[0];
        pad.Connected = true;
        // The stick leans mostly left, so the small upward part must not count and the focus goes
        // from 3 to 2.
        pad.LeftStick = new Vector2(-0.9f, 0.2f);
        screen.Frame();
        pad.LeftStick = default;
        pad.Set(PadButton.South, true);
        screen.Frame(3);
        Assert.Equal([0, 1, 3, 2], clicks);
    }

    [Fact]
    public void A_field_takes_what_is_typed_copied_and_allowed()
    {
        using var screen = new Screen();
        if (screen.UI.Fonts.Faces.Count == 0)
            Assert.Skip("There are no fonts on this machine.");
        var views = new ViewLibrary(screen.UI);
        var field = views.Create<InputField>("controls/InputField", screen.Canvas.Object);
        field.Limit = 8;
        // A filter answers with the letter to insert, and '\0' drops it.
        field.Filter = (text, index, letter) => letter == '!' ? '\0' : char.ToUpperInvariant(letter);
        // The click puts the field into editing; typed text goes nowhere without it.
        screen.Click(0, 0);
        Type("ab!c");
        // From "ABC" the caret steps before the C, backspace takes the B, and the new letters go
        // in between: "A" + "XYZ" + "C".
        Tap(Key.LeftArrow);
        Tap(Key.Backspace);
        Type("xyz");
        Assert.Equal("AXYZC", field.Text);

        screen.Devices.Set(Key.LeftCtrl, true);
        // The first paste replaces the selected text with itself. The second adds to its end and
        // is cut at the limit of 8, so only "AXY" of "AXYZC" fits.
        foreach (var key in (Key[])[Key.A, Key.C, Key.V, Key.V])
            Tap(key);
        screen.Devices.Set(Key.LeftCtrl, false);
        Assert.Equal("AXYZCAXY", field.Text);

        var submitted = "";
        field.Submitted.Subscribe(text => submitted = text);
        Tap(Key.Backspace);
        // The typed letter has to be taken in before Enter submits, or the result would lack its
        // last B.
        screen.Devices.Typed = "b"; // in the same frame as Enter
        Tap(Key.Enter);
        Type("more");
        Assert.Equal(("AXYZCAXB", "AXYZCAXB", false), (submitted, field.Text, field.IsEditing));

        void Type(string text)
        {
            screen.Devices.Typed = text;
            screen.Frame();
        }

        void Tap(Key key)
        {
            screen.Devices.Set(key, true);
            screen.Frame();
            screen.Devices.Set(key, false);
            screen.Frame();
        }
    }

    [Fact]
    public void A_pushed_list_shows_only_what_is_in_sight_and_presses_nothing()
    {
        using var screen = new Screen();
        var area = screen.Add("Area", new Vector2(200, 300));
        area.Object.Add<Box>();
        var content = screen.Add("Content", default, area.Object);
        // The content is tied to the top edge and as wide as the area, and its pivot at the top
        // makes it grow downwards.
        content.AnchorMin = new Vector2(0, 1);
        content.AnchorMax = Vector2.One;
        content.Pivot = new Vector2(0.5f, 1);
        area.Object.Add<ScrollRect>().Content = content;
        var list = area.Object.Add<RecyclingList>();
        list.Spacing = 10;
        list.Ahead = 0;
        var rows = new Rows(screen);
        list.Source = rows;
        screen.Frame();
        // Rows start every 50 + 10 = 60 units. Row 5 starts at 300, exactly at the lower edge of
        // the area, and counts as shown.
        Assert.Equal([0, 1, 2, 3, 4, 5], Shown());
        // A thousand rows have only 999 gaps, hence one spacing less.
        Assert.Equal(60_000 - 10, content.Size.Y);

        // Puts the middle of row 500, at 500 * 60 + 25 = 30025, in the middle of the area. The
        // view then covers 29875 to 30175: row 497 ends at 29870 and row 503 starts at 30180, so
        // both are out.
        list.Jump(500, scrollerOffset: 0.5f, cellOffset: 0.5f);
        screen.Frame();
        Assert.Equal([498, 499, 500, 501, 502], Shown());
        // Six views for the start and five for the place jumped to are the most that may be made;
        // a view for each row passed would be far more.
        Assert.True(rows.Made <= 11, $"{rows.Made} views for six rows");

        var before = list.ScrollPosition;
        // The press lands on a row's button, but the move turns it into a drag. Pulling up by 80
        // scrolls on by 80, and letting go must not click.
        screen.Point(0, 0);
        screen.Point(0, 0, down: true);
        screen.Point(0, 20, down: true);
        screen.Point(0, 80, down: true);
        Assert.Equal(before + 80, list.ScrollPosition, 0.5f);
        screen.Point(0, 80);
        Assert.Equal(0, rows.Clicks);
        screen.Frame(60);
        Assert.True(list.ScrollPosition > before + 100, "it glides on when let go");

        int[] Shown() => [.. list.ActiveCells.Select(cell => cell.Index).Order()];
    }

    /// <summary>
    /// Supplies a thousand equal rows and counts the views made for them. Released cells wait on a
    /// stack and View prefers those, so Made grows only when the stack is empty.
    /// </summary>
    sealed class Rows(Screen screen) : IListSource
    {
        readonly Stack<ListCell> idle = [];
        public int Made,
            Clicks;

        public int Count() => 1000;

        public float Size(int index) => 50;

        public ListCell View(int index)
        {
            if (idle.TryPop(out var cell))
                return cell;
            Made++;
            var rect = screen.Add("Row", new Vector2(100, 50));
            rect.Object.Add<Box>();
            // Subscribed once when the view is made, so a reused row doesn't count its clicks
            // twice.
            rect.Object.Add<Button>().Clicked.Subscribe(_ => Clicks++);
            return rect.Object.Add<ListCell>();
        }

        public void Release(ListCell cell)
        {
            cell.Object.Active = false;
            idle.Push(cell);
        }
    }

    [Theory]
    [InlineData("""{ "Buton": {} }""", "(1): There is no behaviour 'Buton'. Did you mean 'Button'?")]
    [InlineData("{\n \"Label\": { \"texd\": \"a\" } }", "(2): Label has no 'texd'. Did you mean 'Text'?")]
    [InlineData(
        """{ "Toggle": { "mark": "Tik" }, "children": [ { "name": "Tick" } ] }""",
        "(1): The view has no object 'Tik'. Did you mean 'Tick'?"
    )]
    [InlineData(
        """{ "ScrollRect": {}, "children": [ { "name": "Contents" } ] }""",
        "needs 'Content', an object below it with a RectTransform. Did you mean 'Contents'?"
    )]
    public void A_mistake_in_a_view_is_told_with_its_line_and_the_nearest_name(string json, string expected)
    {
        var error = Assert.Throws<ContentException>(() => Build(json));
        // Takes the column out of the position, turning "(1,12): " into "(1): ", so that the cases
        // need to give only the line. What stands before the expected ending isn't compared.
        Assert.EndsWith(expected, System.Text.RegularExpressions.Regex.Replace(error.Message, @",\d+\): ", "): "));
    }

    /// <summary>
    /// The outer object has the very name that its ScrollRect looks for below itself. The test
    /// passes when loading doesn't throw.
    /// </summary>
    [Fact]
    public void A_part_may_have_the_name_of_the_object_that_needs_it() =>
        Build("""{ "children": [ { "name": "Content", "ScrollRect": {}, "children": [ { "name": "Content" } ] } ] }""");

    /// <summary>
    /// Loads the text as a view named "bad". The real fonts.json is copied beside it for the user
    /// interface that is built on this folder, and the folder is deleted even when loading throws.
    /// </summary>
    static void Build(string json)
    {
        var folder = Directory.CreateTempSubdirectory();
        Directory.CreateDirectory(Path.Combine(folder.FullName, "views"));
        File.WriteAllText(Path.Combine(folder.FullName, "views", "bad.json"), json);
        File.Copy(ContentFolder.Find().PathOf("fonts.json"), Path.Combine(folder.FullName, "fonts.json"));
        using var ui = new UserInterface(new RenderScene(), new InputDevices(), new ContentFolder(folder.FullName));
        try
        {
            new ViewLibrary(ui).Template("bad");
        }
        finally
        {
            folder.Delete(recursive: true);
        }
    }

    [Fact]
    public void Another_pivot_moves_nothing_that_is_put_back()
    {
        using var screen = new Screen();
        var rect = screen.Add("Box", new Vector2(100, 40));
        rect.Object.Add<Box>();
        screen.Frame();
        var painted = screen.Canvas.Picture.Vertices[0].Position;
        // With the pivot on the left edge, that edge sits at the anchored position. It was at -50
        // before, so -50 puts the box back where it was.
        rect.Pivot = new Vector2(0, 0.5f);
        rect.AnchoredPosition = new Vector2(-50, 0);
        screen.Frame();
        Assert.Equal(painted, screen.Canvas.Picture.Vertices[0].Position);
    }

    [Fact]
    public void Sprites_may_come_later_without_holding_up_the_game()
    {
        using var screen = new Screen();
        using var host = new GameHost();
        Sprite? loaded = null;
        using var loading = screen.UI.Sprites.Load("icons/coin").Subscribe(sprite => loaded = sprite);
        // Nothing may arrive during the subscription itself; the sprite comes only while frames
        // are run below.
        Assert.Null(loaded);
        Assert.True(
            SpinWait.SpinUntil(
                () =>
                {
                    host.RunFrame(1 / 60f);
                    return loaded != null;
                },
                TimeSpan.FromSeconds(20)
            )
        );
        // Looking the sprite up by its folder must find the loaded one, not make a second.
        Assert.Same(loaded, screen.UI.Sprites.Folder("icons")["coin"]);
    }
}
