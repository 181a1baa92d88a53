/*
 * Checks what the canvas paints, by reading its vertices, clips and texture coordinates after a
 * frame, together with what painting relies on: sprite meshes, copied views, lent textures, fonts
 * and atlases. Changes to labels and effects reach the picture only when a frame runs. Some tests
 * need no screen and work directly on a sprite, a template or a render scene.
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

public class MenuPaintTests
{
    /// <summary>
    /// Takes the colour of the nearest vertex and doesn't blend between vertices, so a point gives
    /// a useful answer only where the mesh has a vertex close by.
    /// </summary>
    static Color ColorAt(Screen screen, Vector2 point) =>
        Color.Unpack(
            screen.Canvas.Picture.Vertices.ToArray().MinBy(vertex => Vector2.Distance(vertex.Position, point)).Color
        );

    [Theory]
    [InlineData(GradientKind.Across, 0, 100, -100, 100)]
    [InlineData(GradientKind.Down, 100, 0, 100, 100)]
    [InlineData(GradientKind.Diagonal, 50, 50, -100, 100)]
    [InlineData(GradientKind.Radial, 50, 0, 0, 0)]
    public void A_gradient_has_its_middle_colour_in_the_middle(
        GradientKind kind,
        float x,
        float y,
        float startX,
        float startY
    )
    {
        using var screen = new Screen();
        var plate = screen.Add("Plate", new Vector2(200)).Object;
        plate.Add<Box>().Radius = 0;
        var effect = plate.Add<GradientEffect>();
        effect.Kind = kind;
        // Black at both ends and red at half way. The corners of the plate alone could never show
        // red, so the mesh needs vertices of its own along the middle stop.
        effect.Gradient = new Gradient([new(Color.Black, 0), new(new Color(1, 0, 0), 0.5f), new(Color.Black, 1)]);
        screen.Frame();
        // The first point lies half way along the gradient and the second at its start. For the
        // radial kind that is 50 of the 100 units from the middle to the edge, and the middle
        // itself.
        Assert.Equal(1, ColorAt(screen, new Vector2(x, y)).R, 0.02f);
        Assert.Equal(0, ColorAt(screen, new Vector2(startX, startY)).R, 0.02f);
    }

    [Fact]
    public void A_sprites_own_mesh_covers_all_that_is_painted_and_little_else()
    {
        var pixels = new byte[64 * 64 * 4];
        // Only the alpha byte of the pixels on the diagonal is set, so a single rectangle around
        // them would cover the whole texture.
        for (var i = 0; i < 64; i++)
            pixels[(i * 64 + i) * 4 + 3] = 255;
        var bands = new Sprite(new Texture("line", 64, 64, pixels)).Mesh;
        // Steps through the middles of the 64 diagonal pixels. A band holds its left, top, right
        // and bottom edges as fractions of the texture.
        for (var at = 0.5f / 64; at < 1; at += 1f / 64)
            Assert.Contains(bands, band => band.X < at && at < band.Z && band.Y < at && at < band.W);
        // The areas add up to the share of the texture that is painted over, which has to stay
        // below a third although the line runs from corner to corner.
        Assert.InRange(bands.Sum(band => (band.Z - band.X) * (band.W - band.Y)), 0.1f, 0.3f);
    }

    [Fact]
    public void A_card_that_a_list_cuts_keeps_its_round_corners_within_the_list()
    {
        using var screen = new Screen();
        var list = screen.Add("List", new Vector2(200)).Object;
        list.Add<Mask>();
        foreach (var x in (float[])[0, 100])
        {
            var card = screen.Add("Card", new Vector2(80), list);
            card.AnchoredPosition = new Vector2(x, 0);
            card.Object.Add<Mask>().Radius = 20;
        }
        screen.Frame();
        var clips = screen.Canvas.Picture.Clips;
        Assert.Equal(new FlatClip(new Vector2(-40), new Vector2(40), 20, 0), clips[2]);
        // The second card reaches from 60 to 140, past the list's edge at 100. Its clip keeps the
        // full rectangle and names the list's clip as the outer one; cutting it to 100 would put
        // round corners at the cut.
        Assert.Equal(new FlatClip(new Vector2(60, -40), new Vector2(140, 40), 20, 0, Outer: 1), clips[3]);
    }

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
        // Five cells are one more than four lines hold, so the last shows where the next line
        // begins. Two rows need three columns, which gives 0, 1, 2 and then 0, 1.
        var cells = Enumerable.Range(0, 5).Select(_ => screen.Add("Cell", default, grid.Object)).ToArray();
        screen.Frame();
        // The cast comes before the division, so this is a whole-number division that drops the
        // place within a column of 100.
        Assert.Equal(columns, string.Concat(cells.Select(cell => (int)cell.AnchoredPosition.X / 100)));
    }

    /// <summary>
    /// Has members of each sort that a copy must tell apart. Subscriptions and Service are of the
    /// same type, but only the first is made by the object itself, so the type alone can't decide
    /// what is shared.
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
        // Colouring the copy must leave the template's recipe white, so the two can't share their
        // emitters.
        particles.SetStartColors(Color.Black, new Color(1, 0, 0));
        Assert.Equal([Color.White], template.Get<ParticleGraphic>()!.Recipe.Emitters[0].Colors);
        var system = new ParticleSystem(null, particles.Recipe);
        system.Restart();
        system.Step(4, Transforms.LocalTransform.Identity);
        // Five particles a second for four seconds make 20. All differ in red, so their colours
        // are drawn from the range between the two given and not just from its ends.
        Assert.Equal(20, system.Clouds[0].Live.ToArray().Select(particle => particle.Color.R).Distinct().Count());
    }

    [Fact]
    public void Temporary_textures_are_lent_once_at_a_time_and_given_up_when_nobody_wants_them()
    {
        var scene = new RenderScene();
        var first = scene.Temporary.Take(64, 64);
        Assert.NotSame(first, scene.Temporary.Take(64, 64));
        scene.Temporary.Return(first);
        // A texture returned twice could be lent to two users at once, so the second return
        // throws.
        Assert.Throws<InvalidOperationException>(() => scene.Temporary.Return(first));
        // A texture with a depth buffer is another kind, so the idle one stays where it is until a
        // request matches it.
        Assert.NotSame(first, scene.Temporary.Take(64, 64, depthBits: 24));
        Assert.Same(first, scene.Temporary.Take(64, 64));
        scene.Temporary.Return(first);
        var version = first.Version;
        // The texture is idle when the frame ends and is given up: its version changes and the
        // next request gets another one.
        scene.EndFrame(2);
        Assert.NotEqual(version, first.Version);
        Assert.NotSame(first, scene.Temporary.Take(64, 64));
    }

    [Fact]
    public void A_static_font_takes_no_other_letters_and_an_atlas_may_be_handed_in_late()
    {
        using var screen = new Screen();
        var fonts = screen.UI.Fonts;
        var late = new Sprite(new Texture("wink", 4, 4));
        // AddLetters answers with the letters that it could not add. The font has the digit, so
        // only the x is left over, and its face comes from another family.
        Assert.Equal(
            ("x", "Baloo2", "Fredoka"),
            (
                fonts["Digits"].AddLetters("1x"),
                fonts.FaceFor('1', 700, fonts["Digits"]).Family,
                fonts.FaceFor('x', 700, fonts["Digits"]).Family
            )
        );

        // The handler is asked for an atlas by name and may answer through supply. The part of the
        // path before the slash names the atlas, the rest the sprite in it.
        screen.UI.Sprites.AtlasRequested += (name, supply) =>
            supply(new SpriteAtlas(name, name == "faces" ? [late] : []));
        Assert.Same(late, screen.UI.Sprites["faces/wink"]);
    }

    [Fact]
    public void Other_fallbacks_change_the_letters_that_are_already_shown()
    {
        using var screen = new Screen();
        screen.Add("Label", new Vector2(200)).Object.Add<Label>().Text = "直";
        screen.Frame();
        // The text stays the same, so only the place in the letter texture tells which font's sign
        // was painted.
        var before = screen.Canvas.Picture.Vertices[0].Uv;
        screen.UI.Fonts.Fallbacks = [screen.UI.Fonts["Chinese"]];
        screen.Frame();
        Assert.NotEqual(before, screen.Canvas.Picture.Vertices[0].Uv);
    }
}
