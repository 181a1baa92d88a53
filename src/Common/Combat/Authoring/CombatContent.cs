/*
 * Reads and checks the JSON files of the combat folder when constructed, and bakes them into
 * lookup tables. The constructor works in two passes, because the names of the shakes and hit
 * stops read first decide which names the attack files may use. AddTo then hands the finished
 * tables to a world as singletons, while HitShapes serves the attack shapes by kind of character.
 * Content errors are thrown as exceptions that name the file or the nearest known name.
 */
using Engine.Animation;
using Newtonsoft.Json;

namespace Pexa.Common.Combat.Authoring;

/// <summary>The rules of combat. They are read from <c>content/combat</c> once, and then shared by all worlds. To add
/// an attack, add a file to its folder <c>attacks</c>.</summary>
public sealed class CombatContent
{
    const string Folder = "combat";

    readonly ContentFolder _content;
    readonly AuthoredJson _json;
    readonly ShakeStorageBlob _shakes;
    readonly HitStopStorageBlob _hitStops;
    /// <summary>
    /// Storage is a class, so the singleton of each world that AddTo fills points to this one
    /// object, and a change made through one world shows in the others.
    /// </summary>
    readonly TargetSelectionPresetSingleton.Storage _targets;
    readonly CustomClashesTableSingletonStorageBlob _clashes;
    readonly TrickSeriesTableSingletonStorageBlob _tricks;
    readonly AttackClipsBlob _clips;
    readonly Dictionary<string, AttackColliderContainer> _hitShapes;

    /// <summary>
    /// Frame intervals in the attack files are converted to ticks at tickRate here, so the baked
    /// attacks fit only worlds that simulate at the same rate.
    /// </summary>
    public CombatContent(ContentFolder content, EnumNamesBlob enums, int tickRate = 60)
    {
        // Read uses both _content and _json, so they must be set before the first table is read.
        _content = content;
        _json = new AuthoredJson(new DesignerEnumConverter(enums));
        var shakePresets = Read<Dictionary<string, ShakePresetBlob>>("shakes");
        var hitStopPresets = Read<Dictionary<string, HitStopPresetBlob>>("hit-stops");
        _shakes = new ShakeStorageBlob(shakePresets);
        _hitStops = new HitStopStorageBlob(hitStopPresets);
        _targets = TargetPreset.Bake(
            Read<Dictionary<string, TargetPreset>>("targets"),
            content.PathOf($"{Folder}/targets.json")
        );
        _hitShapes = Read<Dictionary<string, Dictionary<string, AttackCollider>>>("hit-shapes")
            .ToDictionary(kind => kind.Key, kind => Shapes(kind.Value, enums));
        _clashes = new CustomClashesTableSingletonStorageBlob(ReadClashes());

        // Replaces the first reader, which knew only enum names. The attack files also refer to
        // shakes, hit stops and effects by name, and these are checked against the presets read
        // above and the file names in the effects folder. Names of ViewLocoSlot have no list to
        // check against, so any text is accepted for them.
        _json = new AuthoredJson(
            new DesignerEnumConverter(enums),
            ContentConverters.For(AttackSeries.ReadInterval),
            ContentConverters.For(token => new ParameterKey(ContentConverters.Text(token))),
            Names<ShakePresetBlob>("shake", shakePresets.Keys),
            Names<HitStopPresetBlob>("hit stop", hitStopPresets.Keys),
            Names<SkinEffectsListBlob>(
                "effect",
                [.. content.Names("effects", "*.json").Select(name => Path.GetFileNameWithoutExtension(name))]
            ),
            Names<ViewLocoSlot>()
        );
        var users = ItemAttacks.Read(content, enums);
        (_tricks, _clips) = AttackSeries.Bake(
            [
                .. content
                    .Names($"{Folder}/attacks", "*.json")
                    .Select(name =>
                    {
                        var series = AttackSeries.Parse(
                            _json,
                            content.ReadText($"{Folder}/attacks/{name}"),
                            content.PathOf($"{Folder}/attacks/{name}"),
                            tickRate
                        );
                        // The file name without its extension is the key under which items refer
                        // to a series. Items must be filled before Bake runs, because Bake makes
                        // one table entry for each of them; the collection expression around this
                        // finishes all files first.
                        series.Items = [.. users[Path.GetFileNameWithoutExtension(name)]];
                        return series;
                    }),
            ],
            ItemAttacks.Items(content, enums).Select(known => known.Item)
        );
    }

    /// <summary>Returns the attack shapes for a kind of character.</summary>
    public AttackColliderContainer HitShapes(string name) =>
        _hitShapes.TryGetValue(name, out var found)
            ? found
            : throw new FormatException($"there are no hit shapes '{name}'.{Nearest.Hint(name, _hitShapes.Keys)}");

    /// <summary>Adds everything that <see cref="FrameDataSystem"/> requires to a world, because the system doesn't run
    /// while anything is missing. Tables that are filled elsewhere start out empty, unless they exist
    /// already.</summary>
    public void AddTo(World world)
    {
        // The shake singleton below stores this entity, so it has to exist first. Each call of
        // AddTo creates another one.
        var impulse = world.Create(new WorldImpulse());
        world.Add(impulse, LocalTransform.Identity);
        world.Add<Template>(impulse);
        world.Add(impulse, Replicated.Template("impulse", ReplicaKind.Predicted));
        world.SetSingleton(new ShakePresetStorageSingleton { WorldImpulseEntity = impulse, Data = _shakes });
        world.SetSingleton(new HitStopPresetStorageSingleton { Data = _hitStops });
        world.SetSingleton(new TargetSelectionPresetSingleton { Value = _targets });
        world.SetSingleton(new CustomClashesTableSingletonStorage { CustomClashesSettingsBlob = _clashes });
        world.SetSingleton(new TrickSeriesTableSingletonStorage { TrickSeriesSettingsBlob = _tricks });
        world.SetSingleton(
            new AttackClips
            {
                Clips = _clips,
                FirstSlot = 0,
                SecondSlot = 1,
            }
        );
        Ensure(new KillScoreSettings { NonSuicideTimeout = 2 });
        Ensure(new ItemCommonDataTable());
        Ensure(new SkinImpactEffectsStorage());

        // Unlike SetSingleton above, this leaves a component alone that the world already holds,
        // so values filled in before AddTo survive.
        void Ensure<T>(T value)
            where T : IComponent
        {
            if (world.Query<T>().IsEmpty)
                world.Create(value);
        }
    }

    T Read<T>(string name) => _json.Read<T>(_content, $"{Folder}/{name}.json");

    /// <summary>Creates a converter that reads names of one kind. If `known` is given, other names are
    /// errors.</summary>
    static JsonConverter Names<T>(string kind = "", ICollection<string>? known = null) =>
        ContentConverters.For(token =>
        {
            var name = ContentConverters.Text(token);
            // Without a known list the comparison is null == false, which is not true, so nothing
            // is rejected. An empty name also passes, even with a list, and is hashed like the
            // others.
            if (name.Length > 0 && known?.Contains(name) == false)
                throw new FormatException($"there is no {kind} '{name}'.{Nearest.Hint(name, known)}");
            return NameHash<T>.Of(name);
        });

    Dictionary<CustomClashesKey, CustomClashesValue> ReadClashes()
    {
        var table = new Dictionary<CustomClashesKey, CustomClashesValue>();
        // All entries before a duplicate were added, so Count + 1 is its position counted from
        // one: if the third entry repeats the first, Count is 2 and the message says entry 3.
        foreach (var clash in Read<Clash[]>("clashes"))
            if (
                !table.TryAdd(
                    new CustomClashesKey(clash.Player1Attack, clash.Player2Attack),
                    new CustomClashesValue(clash.HitReactionForPlayer1, clash.HitReactionForPlayer2)
                )
            )
                throw new ContentException(
                    $"{_content.PathOf($"{Folder}/clashes.json")}: entry {table.Count + 1} is about the same two attacks as an earlier one."
                );
        return table;
    }

    /// <summary>
    /// Turns the collider type names of one kind of character into the enum's numbers, the keys
    /// that AttackColliderContainer is searched by. Two names with the same number would make
    /// ToDictionary throw.
    /// </summary>
    AttackColliderContainer Shapes(Dictionary<string, AttackCollider> shapes, EnumNamesBlob enums) =>
        new(
            shapes.ToDictionary(
                shape =>
                    enums.TryGetValue(typeof(AttackColliderType), shape.Key, out var value)
                        ? value
                        : throw new ContentException(
                            $"{_content.PathOf($"{Folder}/hit-shapes.json")}: there is no collider type '{shape.Key}'."
                                + Nearest.Hint(shape.Key, enums.NamesOf(typeof(AttackColliderType)))
                        ),
                shape => shape.Value
            )
        );

    /// <summary>Defines how two attacks that meet are resolved, whatever their priorities.</summary>
    struct Clash
    {
        public AttackType Player1Attack { get; set; }
        public AttackType Player2Attack { get; set; }
        public HitReactionType HitReactionForPlayer1 { get; set; }
        public HitReactionType HitReactionForPlayer2 { get; set; }
    }

    /// <summary>Says how targets are chosen, and which marks are shown over them, the nearest first. The item table
    /// refers to a preset by its name; "Default" is used for all other items.</summary>
    sealed class TargetPreset
    {
        public TargetSelectionPresetSingleton.Preset Choice { get; set; }
        public TargetSelectionPresetSingleton.MarkDistanceData[] Marks { get; set; } = [];

        /// <summary>
        /// MarkMap gives a preset's position, and MarkDistance holds the marks at that position.
        /// This works because Keys and Values of a dictionary enumerate in the same order. With the
        /// presets "Default" and "Bow", in that order, the hash of "Bow" maps to 1 and
        /// MarkDistance[1] holds the marks of "Bow". The default preset is also in Presets under
        /// its own hash. Marks keep the order in which the file lists them.
        /// </summary>
        public static TargetSelectionPresetSingleton.Storage Bake(
            Dictionary<string, TargetPreset> presets,
            string file
        ) =>
            new()
            {
                DefaultPreset = presets.TryGetValue("Default", out var defaultPreset)
                    ? defaultPreset.Choice
                    : throw new ContentException($"{file}: one preset must be called 'Default'."),
                Presets = presets.ToDictionary(preset => Hash(preset.Key), preset => preset.Value.Choice),
                MarkMap = presets.Keys.Index().ToDictionary(name => Hash(name.Item), name => name.Index),
                MarkDistance = [.. presets.Values.Select(preset => preset.Marks)],
            };

        /// <summary>
        /// TryGetTargetSelectionPreset and TryGetMarkDistanceData take a bare int, so callers must
        /// pass a hash made in this same way or they find nothing. Two preset names with equal
        /// hashes would make Bake throw.
        /// </summary>
        static int Hash(string name) => NameHash<TargetSelectionPresetSingleton.Preset>.Of(name);
    }
}
