/*
 * Checks the helpers the interface is built on: observable properties, one-shot buttons, the slide
 * toggle, pooled disposables and the navigators that move a selection. Events are sent by hand,
 * and what the listeners hear is gathered in strings or lists, so the order of calls is tested as
 * well as the outcome. The Grid helper builds a navigator from a string with one letter per cell.
 * The disposable pool is static, so both tests that use it empty it first.
 */
using System.Reactive;
using System.Reactive.Disposables;
using System.Reactive.Subjects;
using Engine.Content;
using Engine.Hosting;
using Engine.Input;
using Engine.Rendering;
using Engine.UI;
using Pexa.Common.Interface.ExtendedUIElements;
using Pexa.Utils;
using Pexa.Utils.GridNavigator;
using Pexa.Utils.Pool;
using Pexa.Utils.Pool.Disposables;
using Pexa.Utils.Reactive;

namespace Pexa.Tests;

public class InterfaceHelperTests
{
    [Fact]
    public void A_property_tells_its_value_at_once_and_then_each_change()
    {
        // Setting 1 again tells nobody. Setting 2 reaches a and b, and b sets 3 from inside its
        // own call, so a, b and c hear 3 before the outer round goes on and gives c its 2. A late
        // subscriber can thus hear an older value last.
        var property = new ObservableProperty<float>(1);
        var heard = new List<string>();
        var first = property.Subscribe(value => heard.Add($"a{value}"));
        property.Subscribe(value =>
        {
            heard.Add($"b{value}");
            if (value == 2)
                property.Value = 3;
        });
        property.Subscribe(value => heard.Add($"c{value}"));
        property.Value = 1;
        property.Value = 2;
        first.Dispose();
        // NaN is told once although NaN == NaN is false, so the property must compare with Equals
        // and not with the operator.
        property.Value = float.NaN;
        property.Value = float.NaN;
        Assert.Equal("a1 b1 c1 a2 b2 a3 b3 c3 c2 bNaN cNaN", string.Join(' ', heard));
    }

    sealed class Button : IButton
    {
        /// <summary>
        /// Clicks are pushed straight into this subject and don't look at Interactable. A second
        /// click therefore reaches the subscription, and only the one-shot logic can stop it.
        /// </summary>
        public readonly Subject<Unit> Clicks = new();
        public IObservable<Unit> Clicked => Clicks;
        public bool Interactable { get; set; } = true;
    }

    [Fact]
    public void A_one_shot_button_is_locked_before_its_click_arrives()
    {
        var button = new Button();
        // A subscription given up before any click must neither use up the shot nor leave the
        // button locked.
        button.OneShotClicked().Subscribe().Dispose();
        var clicks = 0;
        // Adds 100 if the button is still open when the click arrives, so a total of 1 proves both
        // that it was locked first and that the second click was dropped.
        button.OneShotClicked().Subscribe(_ => clicks += button.Interactable ? 100 : 1);
        button.Clicks.OnNext(Unit.Default);
        button.Clicks.OnNext(Unit.Default);
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void A_slide_toggle_flips_by_click_and_submit_and_by_keys_only_in_tools()
    {
        var panel = new VisualElement("Panel");
        var toggle = new SlideToggle("Music");
        panel.Add(toggle);
        var told = new List<string>();
        // The panel listens above the toggle. The toggle has to consume the click, or this entry
        // would appear in the final list.
        panel.Register<ClickEvent>(_ => told.Add("click got through"));
        panel.Register<ChangeEvent<bool>>(change => told.Add($"{change.Before}-{change.Now}"));
        var input = toggle.Children[1];
        bool IsMarked() => input.Classes.Contains("slide-toggle__input--checked");

        input.Children[0].Send(new ClickEvent());
        Assert.True(toggle.Value && IsMarked());
        // Outside an editor panel Space does nothing by itself; there the toggle flips on the
        // submit event. Once IsEditorPanel is set, Space flips it, and other keys such as A still
        // don't.
        toggle.Send(new KeyDownEvent(Key.Space));
        Assert.True(toggle.Value);
        toggle.Send(new NavigationSubmitEvent());
        Assert.False(toggle.Value || IsMarked());
        panel.IsEditorPanel = true;
        toggle.Send(new KeyDownEvent(Key.A));
        toggle.Send(new KeyDownEvent(Key.Space));
        // The mark must follow the value even without a notice, so the class goes while the list
        // stays at three changes.
        toggle.SetValueWithoutNotify(false);
        Assert.False(IsMarked());
        Assert.Equal(["False-True", "True-False", "False-True"], told);

        toggle.SwitchDisplay();
        Assert.False(toggle.IsDisplay() || toggle.Object.Active);
        toggle.SwitchDisplay();
        Assert.True(toggle.IsDisplay() && toggle.Object.Active);
    }

    [Fact]
    public void A_toggle_that_a_view_makes_can_be_clicked()
    {
        using var ui = new UserInterface(new RenderScene(), new InputDevices(), ContentFolder.Find());
        var views = new ViewLibrary(ui, typeof(SlideToggle).Assembly);
        var music = views
            .Create("gallery/options", ui.Stage, ui.Stage.Create("Canvas").Add<Canvas>().Object)
            .Find<SlideToggle.SlideToggleFactory>()!
            .Element;
        // The click lands on the label, not on the switch, and must still flip the toggle. The
        // view has to start with the toggle on, or the check for false would prove nothing.
        ui.Pointers.Click(music.Label.Object);
        Assert.False(music.Value);
    }

    [Fact]
    public void A_serial_holder_ends_what_it_held_and_serves_again()
    {
        // The pool is shared by the whole process, so leftovers of other tests could be handed out
        // instead of the expected holder.
        GenericDisposablePool.ClearAll();
        var ended = "";
        var holder = GenericDisposablePool.Get<PoolableSerialDisposable>();
        holder.Disposable = Disposable.Create(() => ended += "a");
        holder.Disposable = Disposable.Create(() => ended += "b");
        Assert.Equal("a", ended);
        // Disposing ends "b" and returns the holder to the pool, so the next Get yields the same
        // object. It must then accept "c" without ending it, which shows it isn't marked as
        // disposed for good.
        holder.Dispose();

        Assert.Same(holder, GenericDisposablePool.Get<PoolableSerialDisposable>());
        holder.Disposable = Disposable.Create(() => ended += "c");
        Assert.Equal("ab", ended);
    }

    [Fact]
    public void A_pooled_holder_disposes_its_nodes_from_the_last_and_comes_back_empty()
    {
        GenericDisposablePool.ClearAll();
        var order = "";
        var holder = GenericDisposablePool.Get<PoolableCompositeDisposable>();
        Fill();
        Assert.Equal(5, holder.Count);
        holder.Clear();
        Fill();
        holder.Dispose();
        // Items are held in pairs: 12, 34, 5. Clear ends the first pair and then the rest from the
        // last, giving 12 5 34, while Dispose goes from the last throughout, giving 5 34 12.
        // Within a pair the order of adding is kept.
        Assert.Equal("1253453412", order);

        var errors = new List<string>();
        void Hear(LogLine line) => errors.Add(line.Message);
        Log.Written += Hear;
        // A second Dispose is reported in the log and doesn't throw. It must not put the holder
        // into the pool twice either, or two of the four Gets below would share one object.
        holder.Dispose();
        Log.Written -= Hear;
        Assert.Contains("Dispose call on disposable that returned to pool", errors);
        var next = Enumerable
            .Range(0, 4)
            .Select(_ => GenericDisposablePool.Get<PoolableCompositeDisposable>())
            .ToArray();
        Assert.Single(next, holder);
        Assert.All(next, Assert.Empty);

        void Fill()
        {
            for (var i = 1; i <= 5; i++)
            {
                // The loop has a single i that all the lambdas would share, and each would append
                // its final value 6. The copy gives each its own number.
                var name = i;
                holder.Add(Disposable.Create(() => order += name));
            }
        }
    }

    static GridNavigator<string> Grid(
        int line,
        string cells,
        bool upDown = false,
        bool leftRight = false,
        bool keep = false,
        bool rotated = false,
        bool mirrored = false,
        bool nearest = false
    )
    {
        // Cells fill rows of the given length from left to right, and "-" marks a cell that can't
        // be selected.
        var grid = new GridNavigator<string>(line, upDown, leftRight, keep, rotated, mirrored, nearest);
        foreach (var cell in cells)
            grid.AddElementToTheEnd(cell.ToString());
        grid.SetEmptyPredicate(element => element == "-");
        return grid;
    }

    [Fact]
    public void Selection_moves_through_the_grid_and_across_wide_elements()
    {
        var wide = Grid(3, "ABCWWWDEF");
        // W spans the whole row, so the navigator has to remember the column it came from: C is in
        // the third column, and going down twice ends at F. This needs the same instance for both
        // moves.
        Assert.Equal("W", wide.MoveBy("C", GridNavDirection.Down));
        Assert.Equal("F", wide.MoveBy("W", GridNavDirection.Down));
        Assert.Equal("W", wide.MoveBy("W", GridNavDirection.Right));
        Assert.Equal("D", Grid(3, "ABCWWWDEF", leftRight: true).MoveBy("W", GridNavDirection.Right));

        // The rows are AB and C, so there is nothing below B and the selection stays. With keep it
        // moves to C, the cell that the short row does have.
        Assert.Equal("B", Grid(2, "ABC").MoveBy("B", GridNavDirection.Down));
        Assert.Equal("C", Grid(2, "ABC", keep: true).MoveBy("B", GridNavDirection.Down));
        Assert.Equal("C", Grid(2, "ABC", keep: true, nearest: true).MoveBy("B", GridNavDirection.Down));
        // Wrapping upwards also steps back a column, so A goes to F at the bottom of the last
        // column and not to D below it.
        Assert.Equal("F", Grid(3, "ABCDEF", upDown: true).MoveBy("A", GridNavDirection.Up));
        Assert.Equal("A", Grid(3, "ABCDEF", upDown: true, leftRight: true).MoveBy("F", GridNavDirection.Right));
        Assert.Equal("F", Grid(3, "ABCDEF", leftRight: true).MoveBy("F", GridNavDirection.Right));
        Assert.Equal("A", Grid(3, "ABCDEF", mirrored: true).MoveBy("B", GridNavDirection.Right));
        Assert.Equal("E", Grid(3, "ABCDEF", rotated: true).MoveBy("B", GridNavDirection.Right));
        Assert.Throws<ArgumentException>(() => Grid(3, "ABC").MoveByNormalized("A", 1, 1));
    }

    [Theory]
    [InlineData(1, "-")]
    [InlineData(2, "----")]
    [InlineData(3, "-----")]
    public void A_grid_without_anything_to_select_leaves_the_selection_alone(int line, string cells)
    {
        // With all wrapping on, the search could circle for ever among empty cells. It has to give
        // up and return the start.
        foreach (var direction in Enum.GetValues<GridNavDirection>())
            Assert.Equal("-", Grid(line, cells, upDown: true, leftRight: true, keep: true).MoveBy("-", direction));
    }

    [Fact]
    public void Short_rows_are_filled_up()
    {
        var grid = Grid(3, "");
        // With false the last element is repeated to complete the row, and with true the missing
        // cell stays empty, as slot 5 shows further down.
        grid.AddElementsOccupyWholeRows(["A", "B", "C", "D", "E"], false);
        Assert.Equal("ABCDEE", string.Concat(grid.GetAllElements()));
        grid.Clear();
        grid.AddElementsOccupyWholeRows(["A", "B", "C", "D", "E"], true);
        Assert.Equal("ABCDE", string.Concat(grid.GetAllElements()));
        Assert.True(grid.IsEmpty(5));
    }

    [Fact]
    public void A_selection_that_can_no_longer_be_selected_goes_to_its_neighbour()
    {
        var locked = new HashSet<string>();
        var updates = new Subject<Unit>();
        var menu = new SelectableElementsNavigator<string>(
            Grid(3, ""),
            new LinearNavigator<string>(rightFirst: true),
            locked.Contains,
            _ => updates
        );
        // Nothing is selected at first, so the first move only picks A, and the second goes right
        // to B.
        menu.AddElementsOccupyWholeRows(["A", "B", "C"], false);
        menu.MoveBy(GridNavDirection.Down);
        menu.MoveBy(GridNavDirection.Right);
        Assert.Equal("B", menu.CurrentSelected.Value);
        foreach (var (gone, next) in new[] { ("B", "C"), ("C", "A"), ("A", null) })
        {
            // Locking alone changes nothing. The navigator asks the predicate again when updates
            // fires, so the lock must come first. B gives way to C on its right, C has nobody
            // there and goes left past the locked B to A, and after A nothing is left, hence null.
            locked.Add(gone);
            updates.OnNext(Unit.Default);
            Assert.Equal(next, menu.CurrentSelected.Value);
        }
    }
}
