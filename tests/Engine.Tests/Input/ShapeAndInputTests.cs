/*
 * Checks the generated meshes and the scripts that play input. The shapes are judged by geometry
 * alone: `Measure` sums up signed volumes and faces, which shows holes and triangles that face the
 * wrong way. The script is played against real device state over a fixed number of frames, and
 * faulty scripts must name the file and line in their message.
 */
using System.Numerics;
using Engine.Content;
using Engine.Input;
using Engine.Rendering;

namespace Engine.Tests;

public class ShapeAndInputTests
{
    /// <summary>
    /// A property rather than a field, so it is evaluated after `Made` is filled, although it
    /// stands above it.
    /// </summary>
    public static TheoryData<string> Solids => new(Made.Keys);

    /// <summary>
    /// Includes awkward cases: the thin box asks for a rounding of 0.5 at a height of 0.05, the
    /// road bends while it climbs, and the last pipe closes on itself.
    /// </summary>
    static readonly Dictionary<string, Mesh> Made = new()
    {
        ["box"] = Shapes.Box(new Vector3(2, 1, 3)),
        ["thin box"] = Shapes.Box(new Vector3(4, 0.05f, 4), round: 0.5f),
        ["cylinder"] = Shapes.Cylinder(1, 2),
        ["cone"] = Shapes.Cylinder(1, 2, top: 0.1f),
        ["sphere"] = Shapes.Sphere(1),
        ["capsule"] = Shapes.Capsule(0.5f, 2),
        ["ring"] = Shapes.Ring(1, 0.2f),
        ["ramp"] = Shapes.Prism([new(0, -2), new(0, 2), new(1, 2)], 3),
        ["star"] = Shapes.Star(1, 0.4f),
        ["road"] = Shapes.Road([new(0, 0, 0), new(0, 1, 6), new(5, 2, 10)], 3, 0.5f),
        ["pipe"] = Shapes.Pipe([new(3, 0, 0), new(0, 0, 3), new(-3, 0, 0), new(0, 0, -3)], 0.2f, closed: true),
    };

    /// <summary>The triangles of a closed body add up to its volume, and their areas to nothing. A hole or a triangle
    /// that faces inwards would spoil both.</summary>
    [Theory]
    [MemberData(nameof(Solids))]
    public void Solids_are_closed_and_face_outwards(string name)
    {
        var mesh = Made[name];
        var (volume, open) = Measure(mesh);
        Assert.True(volume > 0, $"{volume}");
        Assert.InRange(open.Length(), 0, 0.01f);
        Assert.All(mesh.Vertices, vertex => Assert.Equal(1, vertex.Normal.Length(), 0.01f));
    }

    [Fact]
    public void A_handle_is_as_thick_as_the_same_pipe_on_the_floor()
    {
        // At (6, 0, 0) this path runs straight down, where a cross-section derived from the up
        // direction would collapse. The copy on the floor has the same lengths and angles but no
        // such point.
        Vector3[] handle = [new(0, 4, 0), new(5, 3, 0), new(6, 0, 0), new(5, -3, 0), new(0, -4, 0)];
        Vector3[] onFloor = Array.ConvertAll(handle, point => new Vector3(point.X, 0, point.Y));

        Assert.Equal(Measure(Shapes.Pipe(onFloor, 0.7f)).volume, Measure(Shapes.Pipe(handle, 0.7f)).volume, 0.01f);
    }

    /// <summary>Returns the volume of a body, and the sum of its faces, which is zero if it is closed.</summary>
    static (float volume, Vector3 open) Measure(Mesh mesh)
    {
        var (volume, open) = (0f, Vector3.Zero);
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            var a = mesh.Vertices[mesh.Indices[i]];
            var b = mesh.Vertices[mesh.Indices[i + 1]];
            var c = mesh.Vertices[mesh.Indices[i + 2]];
            // Half the cross product is the area along the normal. For (0,0,1), (1,0,1), (0,1,1)
            // it is (0, 0, 0.5), and the dot product with the first corner, divided by 3, gives
            // 1/6: the volume of the tetrahedron down to the origin. Triangles that face the
            // origin count as negative.
            var face = Vector3.Cross(b.Position - a.Position, c.Position - a.Position) / 2;
            volume += Vector3.Dot(a.Position, face) / 3;
            open += face;
        }
        return (volume, open);
    }

    [Fact]
    public void A_script_plays_the_devices_by_time()
    {
        var script = InputScript.Parse(
            """
            # a short walk
            0.5 hold w 1
            1   look 100 -20 0.5
            1   stick left 0 1
            2   tap leftButton
            """,
            "walk.txt"
        );
        var devices = new InputDevices();
        var looked = Vector2.Zero;
        var (walked, clicks) = (0, 0);
        for (var frame = 1; frame <= 150; frame++)
        {
            // Comes before `Advance`, so that the movement and clicks of the last frame are gone
            // and those read below belong to this one.
            devices.NextFrame();
            script.Advance(devices, frame / 60.0);
            looked += devices.MouseDelta;
            if (devices.IsDown(Key.W))
                walked++;
            if (devices.WasPressed(MouseButton.Left))
                clicks++;
        }
        // Holding for 1 second at 60 frames per second gives 60 frames. The 150 frames last 2.5
        // seconds, enough for the tap at second 2.
        Assert.Equal(60, walked);
        Assert.Equal(1, clicks);
        Assert.Equal(100, looked.X, 0.1f);
        Assert.Equal(Vector2.UnitY, devices.Gamepads[0].LeftStick);
    }

    [Theory]
    [InlineData("1 tap spce", "walk.txt(1): There is no key 'spce'. Did you mean 'space'?")]
    [InlineData("\nsoon tap space", "walk.txt(2): 'soon' is no number.")]
    [InlineData("1 look 5", "walk.txt(1): '1 look 5' lacks something.")]
    public void A_mistake_in_a_script_is_told_with_its_line(string text, string message) =>
        Assert.Equal(message, Assert.Throws<ContentException>(() => InputScript.Parse(text, "walk.txt")).Message);
}
