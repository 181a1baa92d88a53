/*
 * Checks how StaticObject.Of sorts meshes into kinds of things by their shape and size, and how it
 * groups parts by the thing they are given. The first two tests pass a single mesh and read the
 * kind of the one result; the last passes three parts and compares their groups.
 */
using System.Numerics;
using Engine.Rendering;

namespace Engine.Tests.Rendering;

public sealed class StaticObjectTests
{
    [Theory]
    [InlineData("terrace", 10, 3, 6, false)]
    [InlineData("high terrace", 6, 10, 7, false)]
    [InlineData("step", 4, 1, 1.6, false)]
    [InlineData("wall", 1.4, 11, 12.6, true)]
    [InlineData("pillar", 1.6, 9.6, 1.6, true)]
    [InlineData("rope", 8, 0.2, 0.3, true)]
    [InlineData("treetop", 6, 6, 6, true)]
    public void What_heroes_play_on_is_never_seen_through_as_a_whole(
        string thing,
        float x,
        float y,
        float z,
        bool isWhole
    )
    {
        // A treetop is a ball with x as its diameter; y and z are not used for it.
        var mesh = thing == "treetop" ? Shapes.Sphere(x / 2) : Shapes.Box(new Vector3(x, y, z));
        var merged = StaticObject.Of([new MeshInstance(mesh, new Material(thing, Shaders.Hero))]);
        // A false row says just that the kind is not Whole, and leaves open which other kind it
        // is.
        Assert.Equal(isWhole, merged[0].Kind == ThingKind.Whole);
    }

    [Theory]
    [InlineData("floor", 28, 2.6, 7, true)]
    [InlineData("mountain", 17, 21, 17, true)]
    [InlineData("fountain", 5.2, 1.8, 5.2, false)]
    [InlineData("long rope", 38, 0.2, 0.2, false)]
    public void Only_the_landscape_stays_solid_right_at_the_camera(string thing, float x, float y, float z, bool stays)
    {
        var mesh = Shapes.Box(new Vector3(x, y, z));
        var merged = StaticObject.Of([new MeshInstance(mesh, new Material(thing, Shaders.Hero))]);
        Assert.Equal(stays, merged[0].Kind == ThingKind.Landscape);
    }

    [Fact]
    public void Parts_that_belong_together_are_one_thing_even_where_they_hardly_touch()
    {
        // Taken as centred, the pole ends at x = 0.2, just where the plate begins (1.2 - 1). The
        // third part equals the first in shape and place, so only its thing number can keep it
        // apart.
        var merged = StaticObject.Of([
            Part(0.4f, 6, 0, thing: 1),
            Part(2, 0.2f, 1.2f, thing: 1),
            Part(0.4f, 6, 0, thing: 2),
        ]);
        Assert.Equal(ThingKind.Whole, merged[1].Kind);
        Assert.Equal(merged[0].Thing, merged[1].Thing);
        Assert.NotEqual(merged[0].Thing, merged[2].Thing);

        static MeshInstance Part(float width, float height, float x, int thing) =>
            new(Shapes.Box(new Vector3(width, height, width)), new Material("leaf", Shaders.Hero))
            {
                Transform = Matrix4x4.CreateTranslation(x, 0, 0),
                Thing = thing,
            };
    }
}
