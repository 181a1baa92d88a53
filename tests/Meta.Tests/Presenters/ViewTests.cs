/*
 * Exercises the view layer on a running Menu: binding and showing, pooling, state switching from
 * JSON data, and a sprite flip book. Small local types stand in for game code, with Word logging
 * its calls into a string that tests compare whole, so both the number and the order of calls
 * count. State tests go through Template, which loads a view from a throwaway folder, then copy
 * the result onto the menu's stage and switch it. Work driven by the engine happens only as Frames
 * advances, so a test must run frames before it looks at such results.
 */
using System.Numerics;
using System.Reactive.Disposables;
using System.Reactive.Subjects;
using Engine.Content;
using Engine.Hosting;
using Engine.Injection;
using Engine.Rendering;
using Engine.Scenes;
using Engine.UI;
using Kestro.SpriteAtlasPlayer;
using Kestro.UI.StateSwitcher;
using Pexa.Meta.Infrastructure;
using Pexa.Meta.Installers;
using Pexa.Meta.Presenters;

namespace Pexa.Meta.Tests;

public class ViewTests
{
    /// <summary>
    /// Records its life as text: the model at each draw, a full stop when that draw's bindings are
    /// disposed, and an exclamation mark on unbinding. Thus "a.!" reads as drawn with a, cleaned
    /// up, unbound.
    /// </summary>
    sealed class Word : BaseControl<string>
    {
        public string Story = "";

        protected override void OnModelUpdate(CompositeDisposable modelBindings)
        {
            Story += Model;
            // Ties the full stop to the lifetime of this draw, so a redraw that failed to dispose
            // the earlier bindings would show up as a missing stop.
            modelBindings.Add(Disposable.Create(() => Story += "."));
        }

        protected override void OnUnbind() => Story += "!";
    }

    enum Look
    {
        /// <summary>
        /// Matches the "name": "Locked" entries in the JSON below, because an enum value is looked
        /// up by its name.
        /// </summary>
        Locked,
    }

    [Fact]
    public void The_reminders_that_menus_are_given_have_their_turn_in_each_frame()
    {
        using var menu = new Menu();
        var reminders = menu.Services.Get<Notifications>();
        // The due time is long past, so the reminder is ready at once and a single frame is enough
        // to take it out of Planned.
        reminders.Schedule(new Notification(1, "", "", "", DateTime.UnixEpoch));
        menu.Frames();
        Assert.Empty(reminders.Planned);
    }

    [Fact]
    public void A_view_is_drawn_once_for_each_binding_and_each_showing()
    {
        using var menu = new Menu();
        var view = menu.Add("Word").Add<Word>();
        view.SetBinding("a");
        // A null here hides the view but keeps "a" as its model, which is why activating the
        // object on the next line draws "a" a second time.
        view.SetBindingAndSetActive(null);
        view.Object.Active = true;
        view.Object.Active = false;
        // "b" is bound while the object is inactive and replaced by "c" before it is shown, so it
        // never reaches the story.
        view.SetBinding("b");
        view.SetBindingAndSetActive("c");
        // Null unbinds this time, giving ".!" after "c". With no model left, hiding and showing
        // the object again adds nothing until "d" is bound.
        view.SetBindingOrUnbind(null);
        view.Object.Active = false;
        view.Object.Active = true;
        view.SetBinding("d");
        view.Release();
        Assert.Equal(("a.a.c.!d.", true), (view.Story, view.IsDestroyed));
    }

    [Fact]
    public void A_pooled_view_comes_back_unbound_as_it_was_made_and_outlives_its_last_parent()
    {
        using var menu = new Menu();
        var template = new SceneObject("Row");
        template.Add<RectTransform>().SizeDelta = new Vector2(300, 40);
        template.Add<Word>();
        template.Add<PoolableObject>();
        // The pool starts with no instances, so both spawns below are made from the template and
        // any later reuse is of those two.
        using var scope = menu.Services.Open(
            "List",
            container => container.Pool<PoolableObject>(0).OnView("row", templates: (_, _) => template)
        );
        var pool = scope.Get<MemoryPool<PoolableObject>>();
        var list = menu.Add("List");
        var (row, inner) = (pool.Spawn(), pool.Spawn());
        row.Object.SetParent(list);
        inner.Object.SetParent(row.Object);
        // Changes the anchors on purpose, so that the last assertion can tell a restored layout
        // from one that was never touched.
        row.Object.Get<RectTransform>()!.Fill();
        inner.Object.Get<Word>()!.SetBinding("a");

        // The inner row is still a child of the released one, and the list that held them is
        // destroyed next. Both must survive this and return to the pool separately.
        row.Object.Get<Word>()!.Release();
        list.Destroy();
        Assert.Equal("a.!", inner.Object.Get<Word>()!.Story);
        // Getting the same two instances back proves that neither was destroyed with the list. The
        // order is part of the expectation: inner comes out before row.
        Assert.Equal([inner, row], [pool.Spawn(), pool.Spawn()]);
        Assert.True(row.IsRunning && row.Object.Children.Count == 0);
        Assert.Equal(
            (new Vector2(0.5f), new Vector2(300, 40)),
            (row.Object.Get<RectTransform>()!.AnchorMin, row.Object.Get<RectTransform>()!.SizeDelta)
        );
    }

    [Fact]
    public void States_place_arrange_and_letter_their_targets()
    {
        using var menu = new Menu();
        var template = Template(
            menu,
            """
            { "CompositeStateSwitcher": {},
              "LocalTransformPositionStatesComponent": { "states": [ { "target": "Moved", "states": [ { "name": "Locked", "value": [7, 9, 0] } ] } ] },
              "RectTransformAnchorsStatesComponent": { "states": [ { "target": "Row", "states": [
                { "name": "Locked", "value": { "anchoredPosition": [1, 2], "anchorMin": [0, 0], "anchorMax": [1, 0], "pivot": [0, 1] } } ] } ] },
              "LayoutStatesComponent": { "states": [ { "target": "Row", "states": [
                { "name": "Locked", "value": { "padding": [1, 2, 3, 4], "spacing": 12, "anchor": "LowerRight" } } ] } ] },
              "TextAlignmentStatesComponent": { "states": [ { "target": "Word", "states": [ { "name": "Locked", "value": "UpperLeft" } ] } ] },
              "TextFontDataStatesComponent": { "states": [ { "target": "Word", "states": [
                { "name": "Locked", "value": { "bestFit": true, "minSize": 9, "maxSize": 31, "fontSize": 20 } } ] } ] },
              "MaterialStatesComponent": { "states": [ { "target": "Moved", "states": [ { "name": "Locked", "value": { "shader": "Gleam" } } ] } ] },
              "MaterialParamStatesComponent": { "states": [ { "target": "Moved", "states": [
                { "name": "Locked", "value": { "propertyName": "_Gleam_Position", "propertyValue": 0.25 } } ] } ] },
              "children": [ { "name": "Moved", "Box": {} }, { "name": "Row", "HorizontalGroup": {} }, { "name": "Word", "Label": {} } ] }
            """
        );
        var view = template.Copy(menu.UI.Stage, menu.Canvas.Object);
        view.Get<CompositeStateSwitcher>()!.SwitchState(Look.Locked);

        var moved = view.Find<Box>()!;
        var row = view.Find<HorizontalGroup>()!;
        var word = view.Find<Label>()!;
        Assert.Equal(new Vector2(7, 9), moved.Rect.LocalPosition);
        Assert.Equal(0.25f, moved.Material!.GetFloat("_Gleam_Position"));
        Assert.Equal(Vector2.UnitX, row.Object.Get<RectTransform>()!.AnchorMax);
        Assert.Equal((12, Alignment.LowerRight), (row.Spacing, row.Alignment));
        // With bestFit on, Size takes maxSize, 31, and the fontSize of 20 is not used.
        Assert.Equal((9, 31, Alignment.UpperLeft), (word.MinSize, word.Size, word.Alignment));
    }

    /// <summary>
    /// Builds a template from JSON by way of a temporary content folder that holds a copy of the
    /// menu's font list and the one view. The temporary interface is disposed as the try block is
    /// left, before the folder is deleted, so the returned template must not depend on either. The
    /// folder also goes when loading throws, as the tests of mistakes expect.
    /// </summary>
    static SceneObject Template(Menu menu, string json)
    {
        var folder = Directory.CreateTempSubdirectory("pexa-");
        try
        {
            File.Copy(menu.UI.Content.PathOf("fonts.json"), Path.Combine(folder.FullName, "fonts.json"));
            File.WriteAllText(Path.Combine(folder.CreateSubdirectory("views").FullName, "test.json"), json);
            using var ui = new UserInterface(new RenderScene(), menu.Devices, new ContentFolder(folder.FullName));
            // The assembly of StateSwitcher is passed along because the JSON names component types
            // that live there.
            return new ViewLibrary(ui, typeof(StateSwitcher).Assembly).Template("test");
        }
        finally
        {
            folder.Delete(true);
        }
    }

    [Fact]
    public void States_change_the_parts_of_their_own_copy_that_can_be_seen()
    {
        using var menu = new Menu();
        var template = Template(
            menu,
            """
            { "CompositeStateSwitcher": {},
              "ColorStatesComponent": { "states": [
                { "target": "Plate", "states": [ { "name": "Locked", "value": "#000" } ] },
                { "target": "Hidden", "states": [ { "name": "Locked", "value": "#000" } ] } ] },
              "EnableBehaviourStatesComponent": { "states": [ { "target": "Plate:Mask", "states": [ { "name": "Locked", "value": false } ] } ] },
              "RectTransformSizeStatesComponent": { "states": [
                { "target": "Plate", "states": [ { "name": "Locked", "value": { "size": [1, 30], "left": 10, "right": -20, "top": 5 } } ] } ] },
              "children": [ { "name": "Plate", "at": "FillTop", "Box": {}, "Mask": {} }, { "name": "Hidden", "active": false, "Box": {} } ] }
            """
        );
        var view = template.Copy(menu.UI.Stage, menu.Canvas.Object);
        var other = template.Copy(menu.UI.Stage, menu.Canvas.Object);
        var switcher = view.Get<CompositeStateSwitcher>()!;
        var plate = view.Children[0].Get<Box>()!;
        var hidden = view.Children[1].Get<Box>()!;
        // A state that no component lists must pass without an exception and leave the view as it
        // is.
        switcher.SwitchState("Unknown");
        switcher.SwitchState(Look.Locked);
        // The inactive object keeps its white, and so does the second copy, which shows that
        // copies share neither targets nor state.
        Assert.Equal((Color.Black, Color.White, Color.White), (plate.Color, hidden.Color, other.Find<Box>()!.Color));
        // "Plate:Mask" addresses one behaviour of the object, so just the mask is switched off.
        // The plate's width follows from left and right, not from the 1 in size, while the height
        // of 30 is taken from size.
        Assert.Equal((false, new Vector2(70, 30)), (plate.Object.Get<Mask>()!.Enabled, plate.Rect.Size));
        // Forcing makes the switch reach inactive targets as well, and applies a state that is
        // already the current one.
        switcher.ForceChangeState = true;
        switcher.SwitchState(Look.Locked);
        Assert.Equal(view.Get<ColorStatesComponent>()!.GetColor("Locked", hidden), hidden.Color);
    }

    [Theory]
    [InlineData("""{ "target": "Plat" }""", "(2,20): The view has no object 'Plat'. Did you mean 'Plate'?")]
    [InlineData(
        """{ "target": "Plate", "states": [ { "vaule": 1 } ] }""",
        "ColorState has no 'vaule'. Did you mean 'Value'?"
    )]
    [InlineData("""{ "states": [] }""", "ColorStatesHolder needs 'Target'")]
    public void A_mistake_deep_in_a_behaviours_data_is_told_with_its_line(string holder, string expected)
    {
        using var menu = new Menu();
        // The holder sits on the second line after two spaces, so in the first case the value
        // "Plat" ends at column 20, the (2,20) of the expected message.
        var json = $$"""
            { "children": [ { "name": "Plate", "Box": {} } ], "ColorStatesComponent": { "states": [
              {{holder}} ] } }
            """;
        Assert.Contains(expected, Assert.Throws<ContentException>(() => Template(menu, json)).Message);
    }

    sealed class Holder : ISpriteAtlasHolder
    {
        /// <summary>
        /// Starts with null and replays its latest value, so whoever subscribes late still learns
        /// the current atlas.
        /// </summary>
        readonly BehaviorSubject<SpriteAtlas?> _atlas = new(null);

        public IObservable<SpriteAtlas?> currentAtlas => _atlas;

        public void SwitchAtlas(string names) =>
            _atlas.OnNext(new SpriteAtlas(names, [.. names.Select(name => new Sprite(new Texture($"{name}", 4, 4)))]));

        public void UnloadAtlas() => _atlas.OnNext(null);
    }

    /// <summary>
    /// The looping case without a pause shows seven sprites from the switch and six frames, and
    /// never reports an end. With the pause there are six, since the restart waits a frame, and the
    /// end is reported before it.
    /// </summary>
    [Theory]
    [InlineData(false, false, 0, "abc|")]
    [InlineData(true, true, 0, "cbacbac")]
    [InlineData(false, true, 0.25f, "abc|abc")]
    public void A_flip_book_plays_an_atlas_in_the_order_of_its_names(
        bool reverse,
        bool loop,
        float pause,
        string expected
    )
    {
        using var menu = new Menu();
        var (book, story) = (new SceneObject("Book"), "");
        book.Add<SpriteAtlasPlayerController>().Init(new Holder());
        menu.UI.Stage.Adopt(book);
        // The test adds just the controller, so the player exists only once the book is on the
        // stage and a frame has run.
        menu.Frames();
        var player = book.Get<SpriteAtlasPlayer>()!;
        player.reverse = reverse;
        player.loop = loop;
        player.delayBeforeRestart = pause;
        // Both handlers are attached before the atlas is switched, or the first sprite could be
        // missed.
        player.onSpriteSwitch += sprite => story += sprite.Name;
        player.OnEndAnimation.Subscribe(_ => story += "|");
        book.Get<SpriteAtlasPlayerController>()!.SwitchAtlas("bca");
        menu.Frames(6);
        Assert.Equal(expected, story);
    }
}
