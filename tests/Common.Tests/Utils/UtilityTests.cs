/*
 * Checks the game's utilities on small worlds, scene stages, temporary folders and line lists made
 * for the purpose. They cover requests and identities, triggers and casts, the object pool,
 * collections, text and logging, layer masks, paths, and debug drawing. Most tests run a short
 * sequence in which later asserts depend on what earlier calls left behind, so statements can't be
 * reordered freely. A few reach outside themselves: the log event is static, and the path test
 * looks for real content files.
 */
using System.Numerics;
using System.Reflection;
using System.Text;
using Engine.Entities;
using Engine.Hosting;
using Engine.Physics;
using Engine.Rendering;
using Engine.Scenes;
using Engine.Transforms;
using Pexa;
using Pexa.Common.Base;
using Pexa.Common.Enums;
using Pexa.Common.Requests;
using Pexa.Common.Types;
using Pexa.Extensions;
using Pexa.Utility;
using Pexa.Utils;
using Pexa.Utils.Cli;
using Pexa.Utils.Extensions;
using Pexa.Utils.GridNavigator;
using Pexa.Utils.Logging;
using static Pexa.EngineConstants;

namespace Pexa.Tests;

public class UtilityTests
{
    /// <summary>
    /// The number marks which request an entity came from, so the tags can be checked by value.
    /// </summary>
    struct Wish : IComponent
    {
        public int Value;
    }

    [Fact]
    public void A_request_carries_its_data_and_the_tag_that_ends_it()
    {
        var world = new World("Test");
        using var commands = world.NewCommands();
        // The plain prediction gets SimulationRequestTag. The overload with an extra 0, and
        // NewSimulation through commands or straight on the world, give
        // PredictedSimulationRequestTag.
        RequestUtility.NewPrediction(commands, new Wish { Value = 1 });
        RequestUtility.NewPrediction(commands, 0, new Wish { Value = 2 });
        RequestUtility.NewSimulation(commands, new Wish { Value = 3 });
        RequestUtility.NewPrediction(commands, new Identity(), new Identity { ID = 4 });
        // Recorded commands reach the world only here; the request made on the world directly
        // needs no playback.
        commands.Playback();
        RequestUtility.NewSimulation(world, new Wish { Value = 5 });
        Assert.Equal("1", Values<SimulationRequestTag>());
        Assert.Equal("2 3 5", Values<PredictedSimulationRequestTag>());
        Assert.Equal(1, RequestUtility.GetRequestQueryBuilder(world).Build().Count);

        // Finds only entities with both the tag and a Wish, which leaves out the request that
        // carries an Identity. Sorting keeps the text independent of query order.
        string Values<T>()
        {
            var values = new List<int>();
            foreach (var row in world.Query<T, Wish>())
                values.Add(row.Get<Wish>().Value);
            return string.Join(' ', values.Order());
        }
    }

    [Fact]
    public void Identities_count_up_by_kind_and_come_round()
    {
        var world = new World("Test");
        var buffer = world.AddBuffer<IdentitySingletonBuffer>(world.Create());
        // One counter for each EntityType, with the type's number as index, so the buffer must be
        // sized before any identity is drawn.
        buffer.Resize((int)EntityType.MaxCount + 1);
        buffer[(int)EntityType.Team].Value = ushort.MaxValue;
        // The counter's value is handed out before it is raised: 65535 comes first, then the
        // ushort wraps to 0. Character has its own counter and starts at 0.
        Assert.Equal(ushort.MaxValue, RequestUtility.NewIdentity(buffer, EntityType.Team).ID);
        Assert.Equal(0, RequestUtility.NewIdentity(buffer, EntityType.Team).ID);
        Assert.Equal(0, RequestUtility.NewIdentity(buffer, EntityType.Character).ID);
    }

    [Fact]
    public void The_entity_with_the_component_comes_first_and_takes_its_collider_along()
    {
        var world = new World("Test");
        var plain = world.Create();
        var wishing = world.Create(new Wish());
        // Copies, because the search swaps its ref arguments, while plain and wishing are needed
        // afterwards for comparison.
        var a = plain;
        var b = wishing;
        var keyA = new ColliderKey(1);
        var keyB = new ColliderKey(2);
        // The component is on b, so entities and collider keys are swapped together; a key left
        // behind would point into the other entity's collider.
        Assert.True(TriggerEventUtility.FindEntityAndColliderWithLookUp<Wish>(world, ref a, ref b, ref keyA, ref keyB));
        Assert.Equal((wishing, plain, 2u, 1u), (a, b, keyA.Value, keyB.Value));
        // False because plain has no Identity yet. Once it is added and the pair is turned round,
        // the search succeeds and puts wishing first again.
        Assert.False(TriggerEventUtility.FindEntities<Wish, Identity>(world, ref a, ref b));
        world.Add<Identity>(plain);
        (a, b) = (b, a);
        Assert.True(TriggerEventUtility.FindEntities<Wish, Identity>(world, ref a, ref b));
        Assert.Equal(wishing, a);
    }

    [Fact]
    public void An_upright_capsule_comes_from_its_centre_height_and_radius()
    {
        // The height includes the round ends, so the centres of the caps lie 2 / 2 - 0.5 = 0.5
        // above and below the centre at y = 1.
        var capsule = BlobAssetsExtension.Create(new Vector3(0, 1, 0), 2, 0.5f);
        Assert.Equal(
            (new Vector3(0, 0.5f, 0), new Vector3(0, 1.5f, 0), 0.5f),
            (capsule.Vertex0, capsule.Vertex1, capsule.Radius)
        );
    }

    [Fact]
    public void A_character_is_cast_upright_whatever_the_direction_of_its_capsule()
    {
        var world = new World("Test");
        world.Add(
            world.Create(LocalTransform.Identity),
            new PhysicsCollider(Collider.Box(new BoxGeometry(Vector3.Zero, new Vector3(10, 1, 10))))
        );
        var physics = new PhysicsWorld();
        // The physics world sees the box only after this refresh, so it has to come before the
        // cast.
        physics.Refresh(world);
        var hits = new List<ColliderCastHit>();
        var lying = new CapsuleGeometry(new Vector3(-0.5f, 0, 0), new Vector3(0.5f, 0, 0), 0.5f);
        Assert.True(
            lying.CapsuleCastExtension(
                physics,
                new Vector3(0, 2, 0),
                new Vector3(0, 1.5f, 0),
                hits,
                -Vector3.UnitY,
                4,
                uint.MaxValue.ToFilter(),
                QueryInteraction.Default,
                1
            )
        );
        // The heights 2 and 1.5 put the centre at 3.5. An upright capsule reaches 1 below it, to
        // 2.5, and the box top is at 0.5, so it travels 2 of 4 units. Left lying, it would reach
        // only 0.5 down and give 0.625.
        Assert.Equal(0.5f, hits[0].Fraction, 1e-3f);
    }

    /// <summary>
    /// Writes one character for each callback, so a single string shows which ones ran and in what
    /// order.
    /// </summary>
    sealed class Effect : SceneBehaviour
    {
        /// <summary>
        /// Points at a child of the same template, to show whether copying redirects references to
        /// the copied child.
        /// </summary>
        public SceneObject? Flame;
        public string Calls = "";

        protected override void OnEnabled() => Calls += "+";

        protected override void OnDisabled() => Calls += "-";

        protected override void OnFrame(in FrameTime time) => Calls += ".";

        protected override void OnDestroyed() => Calls += "x";
    }

    [Fact]
    public void Pooled_objects_are_copies_that_are_used_again()
    {
        var stage = new SceneStage(new RenderScene()) { Strict = true };
        var template = new SceneObject("Fire");
        // Made on a separate stage, so the template's child does not count among the objects that
        // must be gone from the pool's stage at the end.
        var flame = new SceneStage(new RenderScene()).Create("Flame");
        flame.SetParent(template);
        template.Add<Effect>().Flame = flame;
        var pool = new SceneObjectPool(stage);
        // A template has to be registered before it can be spawned.
        Assert.Throws<InvalidOperationException>(() => pool.Spawn<Effect>(template));
        pool.Register<Effect>(template, 1);

        var first = pool.Spawn<Effect>(template);
        var second = pool.Spawn<Effect>(template);
        // The copy's reference leads to its own child; otherwise all copies would share the
        // template's flame.
        Assert.Same(first.Object.Children[0], first.Flame);
        Assert.NotSame(flame, first.Flame);
        stage.Frame(default);
        var world = new World("Test");
        var entity = world.Create(new ReleaseObjectComponent { SceneObjectRef = first.Object });
        world.Destroy(entity);
        // Destroying the entity that refers to the object and then calling Release leaves just one
        // "-" in Calls, and the next spawn hands out the same object again.
        first.Object.Get<PooledObject>()!.Release();
        Assert.Same(first, pool.Spawn<Effect>(template));
        Assert.Equal("+.-+", first.Calls);

        // Order matters: the pool registered with 1 keeps one idle object. The first release takes
        // that place, so the second object is disabled and then destroyed.
        first.Object.Get<PooledObject>()!.Release();
        second.Object.Get<PooledObject>()!.Release();
        Assert.False(first.Object.IsDestroyed);
        Assert.True(second.Object.IsDestroyed);
        Assert.Equal("+.-x", second.Calls);
        // Disposing must also destroy the idle object that the pool still holds.
        pool.Dispose();
        Assert.Empty(stage.Objects);
    }

    [Fact]
    public void Scene_hashes_follow_the_last_valid_one()
    {
        var scene = new SerializedSceneHash(Hash128.Of("Harbour"));
        var list = new SerializedSceneHashCollection();
        Assert.Equal(Hash128.Of("Harbour"), scene.SceneHash);
        // Setting index 5 on an empty list makes the count 6, and Add then goes to index 6. The
        // earlier result of GetAll still counts 6, so it does not follow later changes.
        list.Set(5, scene);
        var before = list.GetAll();
        list.Add(scene);
        Assert.Equal((7, 6), (list.GetCount(), before.Count()));
        Assert.False(list.Get(4).IsValid);
        // Index 14 is the last one. With it set the list is full, and both the Add and the Set at
        // 15 are silently ignored, while Get at 15 throws.
        list.Set(14, scene);
        list.Add(scene);
        list.Set(15, scene);
        Assert.Equal(15, list.GetCount());
        Assert.Throws<ArgumentOutOfRangeException>(() => list.Get(15));
    }

    [Fact]
    public void An_ordered_dictionary_keeps_the_order_of_arrival()
    {
        var letters = new Pexa.Common.Types.OrderedDictionary<string, int>
        {
            ["A"] = 1,
            ["B"] = 2,
            ["C"] = 3,
        };
        // Writing to an existing key is allowed during the loop and keeps its place. A key that is
        // removed and added again, like B below, goes to the end.
        foreach (var (key, value) in letters)
            if (key == "A")
                letters[key] = value + 3;
        letters.Remove("B");
        letters.Add("B", 5);
        Assert.Equal("A4 C3 B5", string.Join(' ', letters.Select(pair => pair.Key + pair.Value)));
        Assert.Equal("Key already exists: C", Assert.Throws<ArgumentException>(() => letters.Add("C", 0)).Message);
        Assert.Equal(("A", "B", 3), (letters.FirstKey, letters.LastKey, letters.Count));
    }

    /// <summary>
    /// Fractions are cut towards zero, so 1500 shows 1 K and -2500 shows -2 K. The next unit starts
    /// only above 1000 whole units: 1_000_999 is 1000 thousands and stays K, while 1_001_000 is
    /// 1001 and becomes 1 M.
    /// </summary>
    [Theory]
    [InlineData(1000, "1000")]
    [InlineData(1500, "1 K")]
    [InlineData(1_000_999, "1000 K")]
    [InlineData(1_001_000, "1 M")]
    [InlineData(-2500, "-2 K")]
    [InlineData(int.MaxValue, "2 B")]
    public void Large_numbers_are_shown_short(int value, string shown) =>
        Assert.Equal(shown, value.IntToShortDisplayValue(true));

    [Fact]
    public void Lists_are_searched_and_told_in_short()
    {
        var errors = new List<string>();
        void Listen(LogLine line) => errors.Add(line.Message);
        // The event is static, so the listener has to be taken off again or it would go on
        // collecting lines from other tests.
        Log.Written += Listen;
        // The words "one" and "two" share the key 3: the first is kept and the second is only
        // logged, not thrown.
        var byLength = new[] { "one", "four", "two" }.ToDictionarySafe(word => word.Length, word => word);
        Log.Written -= Listen;
        Assert.Equal("one four", string.Join(' ', byLength.Values));
        Assert.Contains("Duplicate key: 3, value: two, element: two", errors);

        // Both 3s are equally near and the first wins; NaN is never taken as nearest.
        Assert.Equal(1, new[] { 5f, 3f, 3f, float.NaN }.ClosestToFloatIndex(3));
        var words = new List<string> { "a", "b", "c" };
        words.AddIfNotNull(null);
        // Pop takes from the front, and asking for 5 with two left returns those two. The tuple is
        // evaluated left to right, so "a" is gone before the second Pop.
        Assert.Equal(("a", "b c"), (words.Pop(), string.Join(' ', words.Pop(5))));

        var text = new StringBuilder();
        // A length of 0 writes nothing, not even the line break, or the progress text below would
        // not stand alone.
        text.AppendSeparatorLine('-', 0);
        Assert.Equal("3 / 10", text.FormatProgress(3, 10));
        text.Clear().AppendSeparatorLine('-', 2);
        Assert.Equal($"--{Environment.NewLine}", text.ToString());
    }

    [Fact]
    public void Masks_hold_layers_in_order()
    {
        // Floor is bit 9. Index 41 matches as well, because shift counts are taken modulo 32 and
        // 41 - 32 is 9.
        Assert.True(LayerEnum.Floor.HasLayerIndex(9) && LayerEnum.Floor.HasLayerIndex(41));
        Assert.False(LayerEnum.Floor.HasLayerFlag((int)LayerEnum.Default));
        Assert.Equal(513, Combine(LayerEnum.Default, LayerEnum.Floor));
        // The top bit is set, so the constant doesn't fit a positive int and needs the unchecked
        // cast.
        Assert.Equal(unchecked((int)0x800003F7), AllLayers);
        var layers = new List<LayerEnum>();
        // Walks the set flags from low to high. All is yielded as one flag of its own, at the end,
        // and is not spread into the single layers.
        foreach (var layer in LayerEnum.All | LayerEnum.Floor | LayerEnum.Default)
            layers.Add(layer);
        Assert.Equal([LayerEnum.Default, LayerEnum.Floor, LayerEnum.All], layers);
        Assert.True((LayerEnum.Default | LayerEnum.Floor).ContainAllLayers(LayerEnum.Default));
        // True would need Floor to be the only layer in the mask, but Default is there too.
        Assert.False((LayerEnum.Default | LayerEnum.Floor).ContainOnceLayer(LayerEnum.Floor));
    }

    [Fact]
    public void Names_paths_and_options_are_read_as_people_write_them()
    {
        Assert.Equal("Jump Height Max", InspectorUtility.GetDisplayName("_jumpHeightMax"));
        Assert.Equal("9000", CliHelper.GetArg(["pexa", "-port", "9000"], "-port", "7979"));
        // An option at the very end has no value after it, so the fallback is used instead of
        // reading past the array.
        Assert.Equal("7979", CliHelper.GetArg(["pexa", "-port"], "-port", "7979"));
        // Throw returns the exception rather than throwing it, so a caller has to write the throw
        // itself.
        Assert.Equal(
            "<b>[LocoMachine.DefaultState]</b>: Default State is null!",
            LogUtility.Throw("LocoMachine", "DefaultState", "Default State is null!").Message
        );

        var folder = Directory.CreateTempSubdirectory().FullName;
        try
        {
            SafeFile.Write(Path.Combine(folder, "a.txt"), "old");
            SafeFile.Write(Path.Combine(folder, "a.txt"), "new");
            SafeFile.Write(Path.Combine(folder, "a_0.txt"), "");
            Assert.Equal("new", File.ReadAllText(Path.Combine(folder, "a.txt")));
            // a_0.txt is taken, so the next number is offered. The count of two below shows that
            // neither this search nor the replaced a.txt leaves an extra file behind.
            Assert.Equal(Path.Combine(folder, "a_1.txt"), PathUtility.FindUnusedFileName(folder, "a", "txt"));
            Assert.Equal(2, Directory.GetFiles(folder).Length);
        }
        finally
        {
            // Runs even when an assert above fails, so no folder is left in the temporary
            // directory.
            Directory.Delete(folder, true);
        }
    }

    [Fact]
    public void Types_and_files_are_found_by_name()
    {
        Assert.Equal(
            "Dictionary<System.Int32, System.String>",
            PathUtility.GetReadableGenericTypeName(typeof(Dictionary<int, string>))
        );
        // A type with no matches gives null, not an empty list. Effect below finds itself, so the
        // base type counts among its own results.
        Assert.Null(ProjectUtility.FindAllChildTypes<int>());
        Assert.Equal([typeof(Effect)], ProjectUtility.FindAllChildTypes<Effect>(sort: true)!);
        // An auto-property's backing field is private, so the NonPublic flag is needed; GetField
        // returns null if the computed name doesn't match.
        Assert.NotNull(
            typeof(PooledObject).GetField(
                InspectorUtility.GetPropertyFieldName(nameof(PooledObject.TemplateName)),
                BindingFlags.NonPublic | BindingFlags.Instance
            )
        );

        var file = PathUtility.GetFullFilePath("content/enums.json");
        Assert.True(file.Exists);
        Assert.Equal(Path.Combine("content", "enums.json"), PathUtility.GetLocalAssetPath(file.FullName));
        Assert.True(PathUtility.GetFullDirectoryPath("content/presets").Exists);
    }

    /// <summary>
    /// GetValues sorts by number, so the expected list depends on the enum's numbering as well as
    /// on the turn.
    /// </summary>
    [Fact]
    public void Directions_turn_both_ways_round() =>
        Assert.Equal(
            [GridNavDirection.Left, GridNavDirection.Up, GridNavDirection.Right, GridNavDirection.Down],
            Enum.GetValues<GridNavDirection>().Select(direction => direction.RotateCounterClockwise())
        );

    [Fact]
    public void References_to_destroyed_objects_count_as_missing()
    {
        var scene = new SceneStage(new RenderScene());
        var kept = scene.Create("Kept");
        List<SceneObject?> objects = [kept, scene.Create("Gone"), null];
        objects[1]!.Destroy();
        Assert.Equal(1, ProjectUtility.IsMissingReference(objects));
        // Clears both the destroyed object and the null, though the list still held a reference to
        // the former.
        Assert.True(ProjectUtility.ClearMissings(objects));
        Assert.Equal([kept], objects);
    }

    [Fact]
    public void A_debug_box_has_twelve_edges_and_a_cylinder_keeps_its_radius()
    {
        var box = new DebugLines();
        box.DrawLocalCube(Matrix4x4.Identity, new Vector3(1, 2, 3));
        // Four edges for each side length show that the vector gives full sizes, not half sizes.
        Assert.Equal(
            [1, 1, 1, 1, 2, 2, 2, 2, 3, 3, 3, 3],
            box.Lines.Select(line => Vector3.Distance(line.From, line.To)).Order()
        );

        var bounds = new DebugLines();
        bounds.DrawBounds(new Aabb(new Vector3(1, 2, 3), new Vector3(2, 4, 6)));
        // The smallest and largest coordinates over all line ends give back the two corners of the
        // box.
        var ends = bounds.Lines.SelectMany(line => new[] { line.From, line.To }).ToArray();
        Assert.Equal(
            (new Vector3(1, 2, 3), new Vector3(2, 4, 6)),
            (ends.Aggregate(Vector3.Min), ends.Aggregate(Vector3.Max))
        );

        var cylinder = new DebugLines();
        cylinder.DrawCylinder(Vector3.Zero, Vector3.UnitY, 2);
        Assert.All(cylinder.Lines, line => Assert.Equal(2, MathU.lengthXZ(line.To), 1e-4f));
    }

    [Fact]
    public void A_debug_point_is_a_cross_and_an_arrow_ends_in_a_tip()
    {
        var cross = new DebugLines();
        cross.DrawPoint(Vector3.One, 2);
        Assert.Equal(3, cross.Lines.Count);
        Assert.All(cross.Lines, line => Assert.Equal(Vector3.One, (line.From + line.To) / 2));

        var arrow = new DebugLines();
        arrow.DrawArrow(Vector3.Zero, new Vector3(0, 0, 3));
        Assert.Equal(new Vector3(0, 0, 3), arrow.Lines[0].To);
        // The first line is the shaft; the lines after it form the tip and may reach back at most
        // 1.1 from the end.
        Assert.All(arrow.Lines.Skip(1), line => Assert.InRange(line.To.Z, 1.9f, 3));
    }

    [Fact]
    public void Debug_shapes_close_and_leave_the_colour_as_it_was()
    {
        var lines = new DebugLines { Color = Color.Black };
        lines.DrawCircle(Vector3.One, 2);
        Assert.True(Vector3.Distance(lines.Lines[0].From, lines.Lines[^1].To) < 1e-4f);
        Assert.All(lines.Lines, line => Assert.Equal(2, Vector3.Distance(line.From, Vector3.One), 1e-4f));
        lines.DrawCapsule(Vector3.Zero, new Vector3(0, 2, 0), 0.5f);
        // Skips the circle's lines, which come first in the list, so 90 has to follow the number
        // of lines DrawCircle adds. The two points are the outer ends of the capsule: were they
        // the cap centres, lines would reach -0.5 and 2.5.
        Assert.All(lines.Lines.Skip(90), line => Assert.InRange(line.To.Y, -1e-4f, 2 + 1e-4f));
        Assert.Equal(Color.Black, lines.Color);
    }
}
