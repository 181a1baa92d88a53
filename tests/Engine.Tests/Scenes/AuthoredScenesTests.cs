/*
 * Loads scenes written as JSON into a world and checks the entities, components and messages that
 * come out. Load writes the level and, if given, a piece into a temporary folder, registers them
 * in a library and streams the scene in with one update. The tests then query the world that they
 * share with Load. xUnit makes a new instance for each test, so each has its own folder and world.
 */
using System.Numerics;
using Engine.Content;
using Engine.Entities;
using Engine.Physics;
using Engine.Rendering;
using Engine.Scenes;
using Engine.Scenes.Authored;
using Engine.Transforms;

namespace Engine.Tests;

public sealed class AuthoredScenesTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("scenes").FullName;
    readonly World world = new("Test");

    public AuthoredScenesTests()
    {
        Directory.CreateDirectory(Path.Combine(folder, "levels"));
        Directory.CreateDirectory(Path.Combine(folder, "pieces"));
    }

    public void Dispose()
    {
        world.Dispose();
        Directory.Delete(folder, true);
    }

    Entity Load(string level, string? piece = null)
    {
        File.WriteAllText(Path.Combine(folder, "levels", "yard.json"), level);
        if (piece != null)
            File.WriteAllText(Path.Combine(folder, "pieces", "stairs.json"), piece);
        var library = new SceneLibrary();
        new AuthoredScenes(
            new ContentFolder(folder),
            SceneTrait.Find(typeof(SceneTrait).Assembly),
            new EntityRecipes([], typeof(AuthoredScenesTests).Assembly)
        ).AddTo(library, "levels");
        // The library is set as a singleton before the streaming system is added and the scene is
        // asked for by name.
        world.SetSingleton(library);
        world.AddSystem<SceneStreamingSystem>();
        var scene = world.LoadScene(library.Find("yard"));
        // One update has to finish the loading, since the tests look at the result right after it.
        world.Update();
        return scene;
    }

    [Fact]
    public void Pieces_repeats_and_formulas_put_bodies_where_they_belong()
    {
        var scene = Load(
            """
            {
                "looks": { "stone": { "color": "#888888" } },
                "parts": [
                    { "piece": "stairs", "with": { "steps": 3 }, "at": [10, 0, 0], "turn": 90 },
                    { "box": [1, 1, 1], "at": [0, 0, "=-4 + 2 * 1.5"], "solid": false }
                ]
            }
            """,
            """
            {
                "with": { "steps": 5, "rise": 0.5 }, "look": "stone",
                "parts": [ { "repeat": "=steps", "sphere": 0.5, "at": [0, "=i * rise", "=i"] } ]
            }
            """
        );
        Assert.True(world.IsSceneLoaded(scene));
        var solids = new List<Vector3>();
        foreach (var row in world.Query<PhysicsCollider, LocalTransform>())
            solids.Add(row.Get<LocalTransform>().Position);
        // The level's 3 steps replace the piece's 5, so i runs from 0 to 2. The quarter turn takes
        // +Z to +X: step 1 at (0, 0.5, 1) becomes (1, 0.5, 0) and, moved by 10, (11, 0.5, 0).
        Vector3[] expected = [new(10, 0, 0), new(11, 0.5f, 0), new(12, 1, 0)];
        // Comparing the counts first keeps the loop below from reading past the end of the list.
        // The loop also expects the query to give the bodies in the order of the steps.
        Assert.Equal(expected.Length, solids.Count);
        for (var i = 0; i < expected.Length; i++)
            Assert.True(Vector3.Distance(expected[i], solids[i]) < 1e-4f, $"{solids[i]}");
        // Three spheres and the box are drawn, but the box is not solid and so is missing among
        // the colliders above.
        Assert.Equal(4, world.Query<RenderMesh>().Count);

        // The entities must be gone without another update in between.
        world.UnloadScene(scene);
        Assert.True(world.Query<LocalTransform>().IsEmpty);
        Assert.Equal(SceneState.Unloaded, world.StateOfScene(scene));
    }

    [Fact]
    public void A_component_of_a_piece_keeps_the_fields_that_its_user_does_not_name()
    {
        Load(
            """{ "piece": "stairs", "RoundTimes": { "Play": -1 } }""",
            """{ "RoundTimes": { "Countdown": 5, "Play": 150 } }"""
        );

        // Countdown comes from the piece, while the level's own value for Play wins over the
        // piece's 150.
        Assert.Equal(new RoundTimes { Countdown = 5, Play = -1 }, world.Singleton<RoundTimes>());
    }

    /// <summary>
    /// The JSON names this type, which can be found because Load passes the test assembly to
    /// EntityRecipes.
    /// </summary>
    struct RoundTimes : IComponent
    {
        public float Countdown,
            Play;
    }

    [Fact]
    public void Every_mistake_is_told_with_its_line_and_the_nearest_name()
    {
        var lines = new List<string>();
        void Keep(Engine.Hosting.LogLine line) => lines.Add(line.Message);
        // The event is shared by the whole process, so messages from elsewhere may get into the
        // list too. The check below therefore looks for parts of the text instead of comparing all
        // of it.
        Engine.Hosting.Log.Written += Keep;
        var scene = Load(
            """
            { "parts": [
                { "boks": [1, 1, 1] },
                { "piece": "stair" },
                { "piece": "stairs", "with": { "heigth": 2 } },
                { "box": [1, 1], "at": [0, "=hight", 0] },
                { "sphere": 1 }
            ] }
            """,
            """{ "with": { "height": 1 }, "parts": [] }"""
        );
        Engine.Hosting.Log.Written -= Keep;
        // Mistakes in single parts do not stop the scene from loading; its state tells of them.
        Assert.Equal(SceneState.LoadedWithSectionErrors, world.StateOfScene(scene));
        var text = string.Join('\n', lines);
        foreach (
            var part in new[]
            {
                "yard.json(2,",
                "'box'",
                "yard.json(3,",
                "'stairs'",
                "yard.json(4,",
                "'height'",
                "yard.json(5,",
                "'hight' has no value",
            }
        )
            Assert.Contains(part, text);
        // The sphere is the one part without a mistake, so its collider is the only one expected.
        Assert.Equal(1, world.Query<PhysicsCollider>().Count);
    }
}
