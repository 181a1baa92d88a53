/*
 * Exercises the engine's interface, asset catalogue and host services in four groups of xUnit
 * tests. Tests of what is painted or laid out build a Screen, add objects to it, run a frame and
 * then read cell positions or vertices from its canvas. The catalogue tests share a Screen, a host
 * and an AssetCatalog through fields, and xUnit builds a new instance of the class for each test,
 * so load counts start afresh. Where the last group would depend on the machine, it hands in
 * delegates for launching programs, reading the environment, the clock and the memory load.
 */
using System.Numerics;
using System.Reactive.Disposables;
using Engine.Audio;
using Engine.Content;
using Engine.Entities;
using Engine.Hosting;
using Engine.Input;
using Engine.Maths;
using Engine.Reactive;
using Engine.Rendering;
using Engine.Scenes;
using Engine.Tweens;
using Engine.UI;

namespace Engine.Tests;

public class FingerTests
{
    /// <summary>
    /// Sets one finger and runs one frame, so each call is a separate step that the controls react
    /// to before the next call. Other fingers keep the state they were last given.
    /// </summary>
    static void Touch(Screen screen, int finger, float x, float y, bool down = true)
    {
        // The tests count from the middle of the screen with Y upwards, while devices count from a
        // corner with Y downwards: (-50, 0) becomes (450, 250).
        screen.Devices.Fingers[finger].Position = new Vector2(500 + x, 250 - y);
        screen.Devices.Fingers[finger].IsDown = down;
        screen.Frame();
    }

    /// <summary>
    /// The slider is 200 wide around the middle, so it spans -100 to 100, and a finger at 50 gives
    /// (50 + 100) / 200 = 0.75. The button is 80 wide around 300 and spans 260 to 340.
    /// </summary>
    [Fact]
    public void One_finger_holds_a_slider_while_another_taps_and_leaves_nothing_lit()
    {
        using var screen = new Screen();
        var track = screen.Add("Slider", new Vector2(200, 40));
        track.Object.Add<Box>();
        var slider = track.Object.Add<Slider>();
        var key = screen.Add("Button", new Vector2(80));
        key.AnchoredPosition = new Vector2(300, 0);
        key.Object.Add<Box>();
        var (button, clicks) = (key.Object.Add<Button>(), 0);
        button.Clicked.Subscribe(_ => clicks++);

        Touch(screen, 0, -50, 0);
        Touch(screen, 1, 300, 0);
        Assert.Equal(ControlState.Pressed, button.State);
        // The first finger moves between the press and the release of the second. Neither may
        // disturb the other: the slider follows its own finger and the tap still counts as one
        // click.
        Touch(screen, 0, 50, 0);
        Touch(screen, 1, 300, 0, down: false);
        Assert.Equal((1, 0.75f, ControlState.Normal), (clicks, slider.Value, button.State));
        // The finger must be lifted before it goes to the button, so that the next touch there is
        // a new press and not a drag of the slider.
        Touch(screen, 0, 50, 0, down: false);
        Touch(screen, 0, 300, 0);
        // The release at 400 lies outside the button, which ends at 340, so the press that began
        // on it adds no click.
        Touch(screen, 0, 400, 0, down: false);
        Assert.Equal((1, 0.75f), (clicks, slider.Value));
    }

    /// <summary>
    /// Fingers 0 and 2 both land in the left half, finger 2 one frame later. The left stick must
    /// keep to finger 0, even while finger 2 moves the opposite way.
    /// </summary>
    [Fact]
    public void Each_stick_on_the_screen_follows_the_finger_that_came_first()
    {
        var devices = new InputDevices();
        var stage = new SceneStage(new RenderScene()) { Strict = true };
        stage.Create("Pointer").Add<PointerRouter>().Devices = devices;
        var (left, right) = (Stick(0), Stick(0.5f));
        // Each line holds a time, an action and a finger, with a position for touches. At time 3
        // finger 0 has gone 200 to the right, which gives UnitX, and finger 1 has gone from 400 to
        // 200 in Y, which is upwards and gives UnitY.
        var script = InputScript.Parse(
            "1 touch 0 100 400\n1 touch 1 900 400\n2 touch 2 200 200\n3 touch 0 300 400\n3 touch 1 900 200\n3 touch 2 0 200\n4 lift 0",
            "test"
        );
        for (var time = 1; time <= 3; time++)
            Frame(time);
        Assert.Equal((Vector2.UnitX, Vector2.UnitY), (left.Direction, right.Direction));
        // Finger 0 lifts while finger 2 still rests on the left half. The left stick falls back to
        // zero and doesn't pass to the finger that remains.
        Frame(4);
        Assert.Equal((Vector2.Zero, Vector2.UnitY), (left.Direction, right.Direction));

        void Frame(int time)
        {
            // The devices begin their frame first, then the script puts in the events of this
            // time, and only then does the stage run and let the sticks read them.
            devices.NextFrame();
            script.Advance(devices, time);
            stage.Frame(default);
        }

        ScreenStick Stick(float from)
        {
            // The area is given in fractions of the screen: from 0 it covers the left half, from
            // 0.5 the right half, both at full height.
            var area = stage.Create("Stick").Add<ScreenArea>();
            area.From = new Vector2(from, 0);
            area.To = new Vector2(from + 0.5f, 1);
            return area.Object.Add<ScreenStick>();
        }
    }
}

public class MenuPaintTests
{
    /// <summary>
    /// Takes the colour of the nearest painted vertex without blending between vertices, so it is
    /// only meaningful for points that have a vertex on or close to them.
    /// </summary>
    static Color ColorAt(Screen screen, Vector2 point) =>
        Color.Unpack(
            screen.Canvas.Picture.Vertices.ToArray().MinBy(vertex => Vector2.Distance(vertex.Position, point)).Color
        );

    /// <summary>
    /// Each row gives a point halfway along the gradient and one at its start. The plate spans -100
    /// to 100 both ways; the diagonal runs from the top left corner, so (50, 50) is at (150 + 50) /
    /// 400 = 0.5, and the radial one starts in the centre and is halfway at 50.
    /// </summary>
    [Theory]
    [InlineData(GradientKind.Across, 0, 100, -100, 100)]
    [InlineData(GradientKind.Down, 100, 0, 100, 100)]
    [InlineData(GradientKind.Diagonal, 50, 50, -100, 100)]
    [InlineData(GradientKind.Radial, 50, 0, 0, 0)]
    public void A_gradient_has_its_middle_colour_in_the_middle_of_its_way(
        GradientKind kind,
        float x,
        float y,
        float startX,
        float startY
    )
    {
        using var screen = new Screen();
        var plate = screen.Add("Plate", new Vector2(200)).Object;
        // Without rounding, the plate reaches its corners, which three of the rows use as the
        // starting point.
        plate.Add<Box>().Radius = 0;
        var effect = plate.Add<GradientEffect>();
        effect.Kind = kind;
        // Red appears only at the middle key and both ends are black, so the red channel alone
        // tells whether a point is at the middle or at the start.
        effect.Gradient = new Gradient([new(Color.Black, 0), new(new Color(1, 0, 0), 0.5f), new(Color.Black, 1)]);
        screen.Frame();
        Assert.Equal(1, ColorAt(screen, new Vector2(x, y)).R, 0.02f);
        Assert.Equal(0, ColorAt(screen, new Vector2(startX, startY)).R, 0.02f);
    }

    [Fact]
    public void A_sprites_own_mesh_covers_all_that_is_painted_and_little_else()
    {
        // Paints a diagonal line by setting only the alpha byte, the fourth of each pixel: for i =
        // 1 that is (64 + 1) * 4 + 3 = 263. Everything else stays transparent.
        var pixels = new byte[64 * 64 * 4];
        for (var i = 0; i < 64; i++)
            pixels[(i * 64 + i) * 4 + 3] = 255;
        var bands = new Sprite(new Texture("line", 64, 64, pixels)).Mesh;
        // Steps through the centres of the painted pixels, from 0.5 / 64 to 63.5 / 64. A band
        // holds its lower corner in X and Y and its upper one in Z and W, as fractions of the
        // sprite.
        for (var at = 0.5f / 64; at < 1; at += 1f / 64)
            Assert.Contains(bands, band => band.X < at && at < band.Z && band.Y < at && at < band.W);
        // A plain quad would have an area of 1. The upper bound demands that the bands leave out
        // most of the empty surface on both sides of the line.
        Assert.InRange(bands.Sum(band => (band.Z - band.X) * (band.W - band.Y)), 0.1f, 0.3f);
    }

    /// <summary>
    /// The string lists the column of each of the five cells in turn. Four rows filled downwards
    /// put the fifth cell in column 1; two rows filled sideways need three columns, hence 012 and
    /// then 01; four columns wrap after the fourth cell.
    /// </summary>
    [Theory]
    [InlineData(GridLimit.Rows, 4, true, "00001")]
    [InlineData(GridLimit.Rows, 2, false, "01201")]
    [InlineData(GridLimit.Columns, 4, false, "01230")]
    public void A_grid_fills_the_lines_that_it_is_limited_to(GridLimit limit, int count, bool goesDown, string columns)
    {
        using var screen = new Screen();
        var grid = screen.Add("Grid", new Vector2(400)).Object.Add<GridGroup>();
        grid.Limit = limit;
        grid.Count = count;
        grid.GoesDown = goesDown;
        var cells = Enumerable.Range(0, 5).Select(_ => screen.Add("Cell", default, grid.Object)).ToArray();
        screen.Frame();
        // The position is cut to a whole number and then divided as one, so a cell anywhere from
        // 100 to 199 counts as column 1 and its offset inside the column doesn't matter.
        Assert.Equal(columns, string.Concat(cells.Select(cell => (int)cell.AnchoredPosition.X / 100)));
    }

    /// <summary>
    /// Holds one member for each case that copying must tell apart. Subscriptions and Service have
    /// the same type, but only the first is made by the object itself, so the type alone can't
    /// decide what is shared.
    /// </summary>
    sealed class Listener : SceneBehaviour
    {
        public readonly Dictionary<int, int> Seen = [];
        public CompositeDisposable Subscriptions = [];
        public ReactiveProperty<int> Count = new();
        public CompositeDisposable? Service;
        public Gradient Authored { get; init; } = Gradient.Between(Color.White, Color.White);
    }

    [Fact]
    public void Copies_of_a_view_share_their_services_and_nothing_that_they_made_for_themselves()
    {
        var template = new SceneObject("View");
        var original = template.Add<Listener>();
        // Set from outside after construction, as a service would be, so the copy must refer to
        // the same instance.
        original.Service = [];
        template.Add<ParticleGraphic>().Recipe = new ParticleRecipe
        {
            Emitters = [new EmitterRecipe { Rate = 5, Loop = true }],
        };
        var copy = template.CopyTemplate();
        var made = copy.Get<Listener>()!;
        Assert.NotSame(original.Seen, made.Seen);
        Assert.NotSame(original.Subscriptions, made.Subscriptions);
        Assert.NotSame(original.Count, made.Count);
        Assert.Same(original.Service, made.Service);
        Assert.Same(original.Authored, made.Authored);

        var particles = copy.Get<ParticleGraphic>()!;
        // Changing the colours of the copy must leave the recipe of the template alone, whose
        // emitter still has its single white.
        particles.SetStartColors(Color.Black, new Color(1, 0, 0));
        Assert.Equal([Color.White], template.Get<ParticleGraphic>()!.Recipe.Emitters[0].Colors);
        var system = new ParticleSystem(null, particles.Recipe);
        system.Restart();
        // A rate of 5 over 4 seconds gives 20 particles. With a range from black to red each
        // should draw its own shade, so 20 different red values are expected.
        system.Step(4, Transforms.LocalTransform.Identity);
        Assert.Equal(20, system.Clouds[0].Live.ToArray().Select(particle => particle.Color.R).Distinct().Count());
    }

    /// <summary>
    /// A texture goes back into circulation only through Return, and a request must match in its
    /// depth bits as well as in size to get it again.
    /// </summary>
    [Fact]
    public void Temporary_textures_are_lent_once_at_a_time_and_given_up_when_nobody_wants_them()
    {
        var scene = new RenderScene();
        var first = scene.Temporary.Take(64, 64);
        // This second texture is never returned, so the later request that succeeds can only be
        // served by the first one.
        Assert.NotSame(first, scene.Temporary.Take(64, 64));
        scene.Temporary.Return(first);
        Assert.Throws<InvalidOperationException>(() => scene.Temporary.Return(first));
        Assert.NotSame(first, scene.Temporary.Take(64, 64, depthBits: 24));
        Assert.Same(first, scene.Temporary.Take(64, 64));
        scene.Temporary.Return(first);
        var version = first.Version;
        // The texture was returned before the frame ended and nobody asked for it since. Its
        // changed version shows that it was given up, and the next request gets another object.
        scene.EndFrame(2);
        Assert.NotEqual(version, first.Version);
        Assert.NotSame(first, scene.Temporary.Take(64, 64));
    }

    /// <summary>
    /// AddLetters returns the letters that the font couldn't take, here the x. FaceFor then finds
    /// the 1 in the font itself and the x in the face of another family.
    /// </summary>
    [Fact]
    public void A_static_font_takes_no_other_letters_and_an_atlas_may_be_handed_in_late()
    {
        using var screen = new Screen();
        var fonts = screen.UI.Fonts;
        var late = new Sprite(new Texture("wink", 4, 4));
        Assert.Equal(
            ("x", "Baloo2", "Fredoka"),
            (
                fonts["Digits"].AddLetters("1x"),
                fonts.FaceFor('1', 700, fonts["Digits"]).Family,
                fonts.FaceFor('x', 700, fonts["Digits"]).Family
            )
        );

        // The handler gets the part of the key before the slash and answers through a callback.
        // Only "faces" is given the sprite; any other name gets an empty atlas.
        screen.UI.Sprites.AtlasRequested += (name, supply) =>
            supply(new SpriteAtlas(name, name == "faces" ? [late] : []));
        Assert.Same(late, screen.UI.Sprites["faces/wink"]);
    }

    /// <summary>
    /// The text is set once and never touched again, so a different place in the glyph texture can
    /// only come from the new fallbacks, which must make the label lay out its letters anew.
    /// </summary>
    [Fact]
    public void Other_fallbacks_change_the_letters_that_are_already_shown()
    {
        using var screen = new Screen();
        screen.Add("Label", new Vector2(200)).Object.Add<Label>().Text = "直";
        screen.Frame();
        var before = screen.Canvas.Picture.Vertices[0].Uv;
        screen.UI.Fonts.Fallbacks = [screen.UI.Fonts["Chinese"]];
        screen.Frame();
        Assert.NotEqual(before, screen.Canvas.Picture.Vertices[0].Uv);
    }
}

public class AssetCatalogTests : IDisposable
{
    /// <summary>
    /// A shape for reading the settings record as typed data. Loading it shows that the catalogue
    /// can turn the same key into an object as well as into text.
    /// </summary>
    sealed record Repeats(float InitClickRepeatDelay, float ClickRepeatInterval, float ChangeDirectionTimeout);

    /// <summary>
    /// One key that the tests load as text, as Repeats and, to provoke a failure, as a Gradient.
    /// </summary>
    const string Record = "Configs/Presenters/UiControlsSettingsConfig.asset";

    readonly GameHost host = new() { Strict = true };
    readonly Screen screen = new();
    readonly AssetCatalog assets;

    /// <summary>
    /// Each pair replaces the beginning of a key: "MetaContent/Sprites/no_image.png" is looked up
    /// as "Sprites/no_image.png", and "Configs/Presenters/" becomes "menus/Presenters/".
    /// </summary>
    public AssetCatalogTests() =>
        assets = new AssetCatalog(screen.UI, new ViewLibrary(screen.UI), ("MetaContent/", ""), ("Configs/", "menus/"));

    public void Dispose()
    {
        screen.Dispose();
        host.Dispose();
    }

    /// <summary>
    /// Keys may differ in letter case, slashes and extension and still reach the same thing, while
    /// the type asked for chooses between a sprite, its texture, its atlas, a view, a font or text.
    /// </summary>
    [Fact]
    public void Keys_find_things_by_the_type_that_is_wanted_and_never_leave_the_folder()
    {
        Assert.Equal("no_image", assets.Load<Sprite>("MetaContent/Sprites/no_image.png")!.Name);
        Assert.Same(assets.Load<Sprite>("icons/coin"), assets.Load<SpriteAtlas>(@"Sprites\Icons.spriteatlas")!["coin"]);
        Assert.Same(assets.Load<Sprite>("icons/coin")!.Texture, assets.Load<Texture>("icons/coin"));
        Assert.NotNull(assets.Load<SceneObject>("Controls/Button.view")!.Get<Button>());
        Assert.Equal("Mitr", assets.Load<TextFont>("Fonts/thai.asset")!.Family);
        Assert.Contains("ClickRepeatInterval", assets.Load<TextAsset>(Record)!.Text);
        Assert.True(assets.Exists(Record) && assets.Load<Repeats>(Record)!.ClickRepeatInterval > 0);
        // The key exists, but as a view. Asking for a type that it doesn't have gives null and no
        // exception.
        Assert.Null(assets.Load<Sprite>("controls/Button"));
        // A misspelt name, a step out of the folder, a step out after going into it, and a path on
        // the disk in place of a key must all count as absent.
        foreach (
            var key in new[]
            {
                "icons/coins",
                "../README.md",
                "sprites/../../README.md",
                screen.Content.PathOf("fonts.json"),
            }
        )
            Assert.False(assets.Exists(key));
    }

    /// <summary>
    /// Loads and releases are counted. The record is loaded twice, released once and loaded again,
    /// so two holds remain; after two more releases the next load has to make a new object.
    /// </summary>
    [Fact]
    public void A_thing_is_shared_until_the_last_who_loaded_it_has_released_it()
    {
        var first = assets.Load<Repeats>(Record)!;
        var view = assets.Load<SceneObject>("controls/Button")!;
        assets.Load<Repeats>(Record);
        assets.Release(first);
        Assert.Same(first, assets.Load<Repeats>(Record));
        assets.Release(first);
        assets.Release(first);
        Assert.NotSame(first, assets.Load<Repeats>(Record));

        // This template is fetched from the view library and not through the catalogue, so nobody
        // holds it, whereas the Button view was loaded and never released.
        var unheld = screen.UI.Views!.Template("controls/Card");
        // The work is started by subscribing and needs a frame of the host to be carried out, so
        // the templates are compared only after that.
        assets.DropUnused().Subscribe();
        host.RunFrames(1);
        Assert.Same(view, screen.UI.Views.Template("controls/Button"));
        Assert.NotSame(unheld, screen.UI.Views.Template("controls/Card"));
    }

    /// <summary>
    /// Five requests are made and four answers expected: the atlas, the record, null for the
    /// missing sprite and an exception for the wrong type. The disposed request must stay silent.
    /// </summary>
    [Fact]
    public void What_is_loaded_beside_the_game_comes_later_on_the_main_thread()
    {
        var got = new List<object?>();
        assets.LoadAsync<Repeats>(Record).Subscribe(Take);
        assets.LoadAsync<SpriteAtlas>("waiting").Subscribe(Take);
        assets.LoadAsync<Sprite>("nothing").Subscribe(Take);
        assets.LoadAsync<Sprite>("icons/gem").Subscribe(Take).Dispose();
        // Take also serves as the error handler, so the failure lands in the same list as the
        // results.
        assets.LoadAsync<Gradient>(Record).Subscribe(Take, Take);
        // Nothing may be delivered during Subscribe itself, not even for a key that doesn't exist.
        Assert.Empty(got);
        // Loading goes on beside the test while answers are handed over in frames, so each turn
        // runs one. The time limit keeps a lost answer from hanging the test.
        Assert.True(
            SpinWait.SpinUntil(
                () =>
                {
                    host.RunFrames(1);
                    return got.Count >= 4;
                },
                TimeSpan.FromSeconds(20)
            )
        );
        // The answers may come in any order, so their type names are sorted, with an empty name
        // standing for null.
        Assert.Equal(
            ["", "ContentException", "Repeats", "SpriteAtlas"],
            got.Select(thing => thing?.GetType().Name ?? "").Order()
        );

        // An answer on the wrong thread is replaced by a string, whose type name then spoils the
        // comparison of the results.
        void Take(object? thing) => got.Add(host.MainThread.IsCurrent ? thing : "from another thread");
    }
}

public class MachineTests
{
    /// <summary>
    /// The space must be escaped while the other signs pass unchanged. A null in the second column
    /// means that the address is refused.
    /// </summary>
    [Theory]
    [InlineData("https://example.com/a b?c=1&d=$(x)", "https://example.com/a%20b?c=1&d=$(x)")]
    [InlineData("file:///etc/passwd", null)]
    [InlineData("/bin/sh", null)]
    [InlineData("--help", null)]
    public void Only_web_addresses_reach_the_browser_and_as_one_argument(string address, string? passed)
    {
        string? last = null;
        // The delegate stands for the program launcher, keeps the last argument and reports
        // success. If the address is refused it isn't called, so last stays null.
        Assert.Equal(passed != null, WebAddress.Open(address, (_, arguments) => (last = arguments[^1]) != null));
        Assert.Equal(passed, last);
    }

    /// <summary>
    /// LC_ALL goes before LANG unless it is empty or missing. The encoding after the dot and the
    /// variant after the @ are cut off, and the plain C locale becomes en-US.
    /// </summary>
    [Theory]
    [InlineData("", "pt_BR.UTF-8", "pt-BR")]
    [InlineData("de_DE@euro", "pt_BR", "de-DE")]
    [InlineData(null, "C.UTF-8", "en-US")]
    public void The_locale_comes_from_the_session(string? all, string language, string expected) =>
        Assert.Equal(
            expected,
            Device.LocaleOf(name =>
                name == "LC_ALL" ? all
                : name == "LANG" ? language
                : null
            )
        );

    /// <summary>
    /// Reminder a falls due in hour 1, while the player is present, and isn't made up for later.
    /// Reminder d takes the place of b because both have the id 2, c is cancelled, and d comes at
    /// hours 3 and 4, which gives "dd".
    /// </summary>
    [Fact]
    public void Reminders_come_when_due_and_only_to_a_player_who_is_away()
    {
        Assert.SkipUnless(Notifications.IsPermitted, "This desktop shows none.");
        var app = new AppState();
        var now = DateTime.UnixEpoch;
        var shown = "";
        var reminders = new Notifications(app, (_, arguments) => (shown += arguments[^1]) != null, () => now);
        foreach (var (id, text, hours) in new[] { (1, "a", 1), (2, "b", 2), (3, "c", 2), (2, "d", 3) })
            reminders.Schedule(
                new Notification(id, "", "", text, now.AddHours(hours), text == "d" ? TimeSpan.FromHours(1) : null)
            );
        reminders.Cancel(3);
        for (var hour = 1; hour <= 4; hour++)
        {
            now = now.AddHours(1);
            // Focus and clock are set before Tick, which decides by both whether a due reminder is
            // shown.
            app.Focused = hour == 1;
            reminders.Tick();
        }
        Assert.Equal("dd", shown);
    }

    /// <summary>
    /// The event fires on reaching 1, not for every frame above it: 1.1 tells, 1.2 doesn't, 0.7
    /// ends the state, and exactly 1 tells again.
    /// </summary>
    [Fact]
    public void Low_memory_is_told_once_each_time_it_comes_to_that()
    {
        using var host = new GameHost();
        var told = 0;
        host.App.LowMemory += () => told++;
        foreach (var load in new[] { 0.5, 1.1, 1.2, 0.7, 1 })
        {
            host.App.MemoryLoad = () => load;
            host.RunFrame(6);
        }
        Assert.Equal(2, told);
    }

    [Fact]
    public void Frame_times_tell_what_most_frames_kept_within()
    {
        var times = new FrameTimes();
        // Adds 100 down to 0.1 in steps of 0.1, so the order of arrival is the reverse of the
        // sorted order. 95 percent of the thousand values are at most 95, and the latest two,
        // newest first, are 0.1 and 0.2.
        for (var i = 1000; i > 0; i--)
            times.Add(i / 10f);
        var latest = new float[2];
        Assert.Equal((95, 2), (times.Percentile(95), times.Latest(latest)));
        Assert.Equal([0.1f, 0.2f], latest);
        times.Reset();
        // Without any frames the percentile is 0 and no error.
        Assert.Equal(0, times.Percentile(95));
    }

    /// <summary>
    /// A sound's id is the hash of the bank name, a slash and the name within the bank. The tone
    /// loops and doesn't fall, so silence can only come from muting.
    /// </summary>
    [Fact]
    public void A_bank_from_bytes_plays_by_id_and_a_muted_group_keeps_its_volume()
    {
        var (mixer, output) = (new SoundMixer(), new float[512]);
        mixer.LoadBank("menu", """{ "hum": { "Loop": true, "Tones": [ { "Fall": 0 } ] } }"""u8);
        mixer.Play(Hash128.Of("menu/hum"));
        Assert.True(Loudest() > 0.1f);
        mixer.Mute(SoundGroup.Effects, true);
        Assert.Equal(0, Loudest(), 1e-4f);
        mixer.Mute(SoundGroup.Effects, false);
        Assert.True(Loudest() > 0.1f);

        // Volumes glide for one stretch.
        float Loudest()
        {
            // The second call overwrites what the first one wrote, so the maximum is taken after a
            // change of volume has settled.
            mixer.Mix(output);
            mixer.Mix(output);
            return output.Max();
        }
    }

    [Fact]
    public void Noise_wanders_without_jumps()
    {
        // Covers -20 to 19.99 in steps of 0.01, so negative positions and the passage through zero
        // are tested too. Neighbours may differ by 0.02 at most, while the extremes must show that
        // the noise uses most of its range.
        var values = Enumerable.Range(-2000, 4000).Select(i => Noise.Smooth(i / 100f, 0.37f)).ToArray();
        Assert.InRange(values.Min(), 0, 0.3f);
        Assert.InRange(values.Max(), 0.7f, 1);
        Assert.All(values.Zip(values.Skip(1)), pair => Assert.Equal(pair.First, pair.Second, 0.02f));
    }

    /// <summary>
    /// Join starts together with what was appended last. That is the call at second 1, so the
    /// joined tween ends at 2; joined to the first tween instead, the duration would be 1.
    /// </summary>
    [Fact]
    public void Joined_tweens_start_with_an_appended_call_and_steps_are_counted_in_game_time()
    {
        using var host = new GameHost { Strict = true };
        var sequence = new Sequence()
            .Append(Tween.To(() => 0f, _ => { }, 1, 1))
            .Append(() => { })
            .Join(Tween.To(() => 0f, _ => { }, 1, 1));
        Assert.Equal(2, sequence.Duration);

        var frame = 0L;
        Streams.AfterSteps(2).Subscribe(_ => frame = host.FrameCount);
        // Frames of 1/240 second are shorter than a step. Two steps are complete at frame 8, so a
        // step takes four frames or 1/60 second; counting frames would give 2.
        host.RunFrames(20, 1f / 240);
        Assert.Equal(8, frame);
    }
}
