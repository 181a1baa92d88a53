/*
 * Builds a skeleton, a skinned mesh and animation clips from small recipes written as JSON or in
 * code, and checks the results. The static Recipe gives the body for all three tests, and each
 * builds its own skeleton from it before making a mesh or a clip.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Content;
using Engine.Modeling;

namespace Engine.Tests;

public class BodyTests
{
    static readonly BodyRecipe Recipe = new AuthoredJson().Parse<BodyRecipe>(
        """
        { "Joints": { "Hips": "0 1 0", "UpperArmL": "-.3 1.5 0", "HandL": "-.8 1.5 0" }, "Colors": { "skin": "#ff0000" },
          "Layers": [ { "Pieces": [ { "Ball": "Hips", "Size": ".4 .6 .4" }, { "Limb": "UpperArmL HandL", "Size": ".1 .08" } ] } ] }
        """,
        "body.json"
    );

    [Fact]
    public void A_body_is_a_closed_skin_that_faces_outwards_and_follows_its_bones()
    {
        var mesh = Recipe.BuildMesh("Body", Recipe.BuildSkeleton());
        var edges = new Dictionary<(int, int), int>();
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            var corners = mesh.Indices.AsSpan(i, 3);
            var a = mesh.Vertices[corners[0]];
            var b = mesh.Vertices[corners[1]];
            var c = mesh.Vertices[corners[2]];
            // The winding must agree with the vertex normals. The small negative limit lets
            // triangles without area pass, whose cross product is zero.
            Assert.True(
                Vector3.Dot(
                    Vector3.Cross(b.Position - a.Position, c.Position - a.Position),
                    a.Normal + b.Normal + c.Normal
                ) > -1e-5f
            );
            for (var side = 0; side < 3; side++)
            {
                var (from, to) = (corners[side], corners[(side + 1) % 3]);
                edges[(from, to)] = edges.GetValueOrDefault((from, to)) + 1;
            }
        }
        // In a closed skin each edge is also walked the other way by a neighbour. Edges are told
        // apart by vertex index, so two vertices at the same place would leave an open seam.
        Assert.All(edges.Keys, edge => Assert.True(edges.ContainsKey((edge.Item2, edge.Item1))));
        var hand = mesh.Vertices.MinBy(vertex => vertex.Position.X);
        // The limb ends at HandL, x = -0.8, and its end size of 0.08 carries the skin to about
        // -0.88.
        Assert.InRange(hand.Position.X, -0.92f, -0.84f);
        // Weights and Bones each pack four bytes, one per slot, so the slot with the largest
        // weight also finds its bone. The tip of the hand follows UpperArmL, where the limb
        // starts.
        var strongest = Enumerable.Range(0, 4).MaxBy(slot => hand.Weights >> slot * 8 & 255);
        Assert.Equal(BodyRecipe.IndexOf("UpperArmL"), (int)(hand.Bones >> strongest * 8 & 255));
    }

    [Fact]
    public void A_walk_is_written_for_the_left_and_mirrored_half_a_step_later()
    {
        var recipes = new AuthoredJson().Parse<Dictionary<string, ClipRecipe>>(
            """
            { "Walk": { "Loop": true, "Walk": true, "Bones": { "UpperLegL": { "Turn": "0 40 10 0, .5 -40 10 0" } } } }
            """,
            "clips.json"
        );
        var clip = recipes["Walk"].Build("Walk", Recipe.BuildSkeleton(), recipes);
        var pose = new BonePose[BodyRecipe.Bones.Length];
        clip.Sample(0, 1, pose);
        Assert.Equal(ClipRecipe.Angles(new Vector3(40, 10, 0)), pose[BodyRecipe.IndexOf("UpperLegL")].Rotation);
        // Only the left leg has keys. At time 0 the right leg shows the left's key from .5, (-40,
        // 10, 0), with the sign of the 10 turned by the mirroring.
        Assert.Equal(ClipRecipe.Angles(new Vector3(-40, -10, 0)), pose[BodyRecipe.IndexOf("UpperLegR")].Rotation);
    }

    [Fact]
    public void A_wrong_bone_is_told_with_the_right_one()
    {
        var recipes = new Dictionary<string, ClipRecipe>
        {
            ["Wave"] = new() { File = "hero.json", Bones = { ["HandX"] = new() } },
        };
        var error = Assert.Throws<ContentException>(() =>
            recipes["Wave"].Build("Wave", Recipe.BuildSkeleton(), recipes)
        );
        // The message must name file, clip and bone in this order. HandX is one letter away from
        // both HandL and HandR, so either may be suggested.
        Assert.Matches("hero.json.*Wave.*HandX.*Did you mean 'Hand[LR]'", error.Message);
    }
}
