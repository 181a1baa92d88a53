/*
 * Reads the match rules, templates and level scenes from one content folder, then hands them to
 * worlds. The constructor runs in dependency order: names of enums first, then the parts that
 * parse with them, then the recipes, and last the scenes and the level table that use the recipes.
 * `AddTo` gives a world the shared libraries and requests the shared scene, whose loading runs
 * `FillShared`. `AddLooksTo` skips that scene and adds only the looks directly. The libraries are
 * the same objects for each world, while entities are created per world.
 */
using Engine.Scenes;
using Engine.Scenes.Authored;
using Newtonsoft.Json;

namespace Pexa.Common.Match;

/// <summary>The authored content of matches. It is read once, and shared by all worlds. To add a new kind of content,
/// extend <see cref="FillShared"/>.</summary>
public sealed class MatchContent
{
    /// <summary>
    /// The first two constants have the same text but different uses: one is the key of a scene in
    /// the library, the other a folder that is searched for files.
    /// </summary>
    const string SharedScene = "shared",
        SharedFolder = "shared",
        TemplateFolder = "templates",
        LevelFolder = "levels",
        TableFile = "table.json";

    /// <summary>
    /// `FillShared` looks up each of these names with `world.Template`, so a name listed here also
    /// needs a template in `_templates`.
    /// </summary>
    static readonly (string Name, ReplicaKind Kind)[] ReplicatedTemplates =
    [
        ("match", ReplicaKind.OfMatch),
        ("scores", ReplicaKind.OfMatch),
        ("team", ReplicaKind.OfMatch),
        ("player", ReplicaKind.OfMatch),
        ("character", ReplicaKind.OfLevel),
        ("platform-move", ReplicaKind.Predicted),
    ];

    readonly SceneLibrary _library = new();
    readonly TemplateLibrary _templates = new();
    readonly MovementRules _movement;

    public MatchContent(ContentFolder content, int tickRate = 60)
    {
        Content = content;
        Enums = EnumNamesBlob.Read(content);
        Machines = new MachineLibrary(content, Enums, tickRate);
        _movement = MovementRules.Read(content, Enums);
        Combat = new CombatContent(content, Enums, tickRate);
        Taunts = new TauntContent(content);
        Items = new ItemContent(content, Enums, _templates);
        Skins = new SkinContent(content);
        Skins.AddTo(_templates);
        Bots = new BotContent(
            content,
            Enums,
            _movement,
            Machines["character"],
            CharacterBlueprint.Read(content, Enums)
        );
        // `Converters` reads `Enums` and `Machines`, so both must be set before this line.
        Recipes = new EntityRecipes(Converters(), typeof(MatchContent).Assembly);
        _templates.AddFolder(content, TemplateFolder, Recipes);
        // This template is built by code rather than from a file. `BuildCharacter` also uses
        // `Machines` and `Combat`, which are already set here.
        _templates.Add("character", BuildCharacter);

        // Scenery carries both category bits, so a query for either one can match it.
        const uint scenery = EngineConstants.Physics.Default | EngineConstants.Physics.Floor;
        Scenes = new AuthoredScenes(
            content,
            SceneTrait.Find(typeof(World).Assembly, typeof(MatchContent).Assembly),
            Recipes
        )
        {
            Style = new ShapeStyle { Filter = new CollisionFilter(scenery, uint.MaxValue) },
            TriggerCategories = EngineConstants.Physics.Default,
            Built = MatchProtocol.NumberPlaced,
        };
        Scenes.AddTo(_library, LevelFolder, TableFile);
        _library.Add(SharedScene, FillShared);
        // The table receives the library after the level scenes and the shared scene have been
        // registered in it.
        Levels = LevelTableFile.Read(Recipes.Json, content, $"{LevelFolder}/{TableFile}", _library);
    }

    public ContentFolder Content { get; }
    public EnumNamesBlob Enums { get; }
    public MachineLibrary Machines { get; }
    public CombatContent Combat { get; }
    public TauntContent Taunts { get; }
    public ItemContent Items { get; }
    public SkinContent Skins { get; }
    public BotContent Bots { get; }
    public EntityRecipes Recipes { get; }
    public AuthoredScenes Scenes { get; }
    public LevelTableFile Levels { get; }

    /// <summary>Hash of the files that define the rules. If it differs between two computers, they can't play
    /// together.</summary>
    public ulong RulesVersion => field != 0 ? field : field = MatchProtocol.VersionOf(Content);

    /// <summary>Adds the scenes and templates to a world, and requests the shared data, which systems then
    /// load.</summary>
    public void AddTo(World world)
    {
        world.SetSingleton(_library);
        // Templates must be in place before the scene is requested, because `FillShared` asks the
        // world for them by name.
        world.UseTemplates(_templates);
        new SubSceneLoader(_library.Find(SharedScene)).LoadSubSceneAsync(world);
    }

    /// <summary>Adds everything that is needed to show heroes, their taunts and items outside a match.</summary>
    public void AddLooksTo(World world)
    {
        world.UseTemplates(_templates);
        Combat.AddTo(world);
        Taunts.AddTo(world);
        Items.AddTo(world);
        Skins.AddTo(world);
    }

    /// <summary>Creates everything that systems need in each match, whatever the level.</summary>
    void FillShared(World world, Entity scene)
    {
        world.Create(new EnumNames { Blob = Enums });
        _movement.AddTo(world);
        Combat.AddTo(world);
        Taunts.AddTo(world);
        Levels.AddTo(world);
        // Each JSON file in the shared folder is built as a recipe under its file name, so new
        // shared data of this sort needs no code here.
        foreach (var file in Content.Names(SharedFolder, "*.json"))
            Recipes.Build(
                world,
                Recipes.Parse(Content.ReadText($"{SharedFolder}/{file}"), Content.PathOf($"{SharedFolder}/{file}")),
                file
            );
        Items.AddTo(world);
        Skins.AddTo(world);
        world.Create(new BehaviorTreeManager(world, Bots));

        var character = world.Template("character");
        world.Create(
            new PlayerTemplateHolder { PlayerTemplate = world.Template("player"), CharacterTemplate = character }
        );
        // The first two links point to the same template as the player's character; only
        // qualification uses another one.
        world.Create(
            new BaseCharacterLink
            {
                CoreBaseCharacter = character,
                MetaBaseCharacter = character,
                QualificationBaseCharacter = world.Template("stage-hero"),
            }
        );
        world.Create(new TeamTemplateHolder { TeamTemplate = world.Template("team") });
        world.Create(
            new GameFlowSpawner { GameFlowData = world.Template("match"), ScoreStorageData = world.Template("scores") }
        );
        world.Create(new MovingPlarformSingleton { Entity = world.Template("platform-move") });
        // Marks the template entities themselves, using the table at the top for the kind of
        // replication.
        foreach (var (name, kind) in ReplicatedTemplates)
            world.Add(world.Template(name), Replicated.Template(name, kind));
        // Created last: once this entity exists, all of the above has been created too.
        world.Create(new SharedData());
    }

    Entity BuildCharacter(World world)
    {
        var character = world.Create();
        var blueprint = CharacterBlueprint.Read(Content, Enums);
        blueprint.AddTo(world, character, LocalTransform.Identity, Machines[blueprint.Machine]);
        // The collider is only there after `blueprint.AddTo`, so the fighter parts, which take it
        // and its filter, have to follow.
        var body = world.Get<ColliderInfo>(character);
        FighterParts.AddTo(world, character, body.Collider, body.CharacterCollisionFilter, Combat.HitShapes("Hero"));
        world.Add<Skin>(character);
        world.Add<TeamLink>(character);
        world.Add<NetworkOwner>(character);
        world.Add<OwnedLocally>(character);
        // The component is present but switched off, so a new character doesn't count as locally
        // owned until it is enabled. `MatchView` tests the same component on players with
        // `IsEnabled`.
        world.SetEnabled<OwnedLocally>(character, false);
        world.Add<AIControlledTag>(character);
        return character;
    }

    JsonConverter[] Converters() =>
        [.. GameConverters.For(Enums), Machines.Converter, ContentConverters.For(ReadScores)];

    /// <summary>Reads points by name. "Any" stands for empty hands and all items that are not listed.</summary>
    ScoreMap ReadScores(Newtonsoft.Json.Linq.JToken token)
    {
        var map = new Dictionary<int, int>();
        // The default has to be written before the listed entries, which then overwrite it. With
        // "Any" at 1 and one item listed at 5, that item gives 5 and each other item 1. Score
        // groups get no default.
        if (token["Any"] is { } defaultPoints)
            foreach (var name in Enums.NamesOf(typeof(ItemType)))
                map[ScoreKey(name)] = (int)defaultPoints;
        // A name is looked up as an item first and as a score group second; a name that is neither
        // throws a `FormatException` with a hint at similar names.
        foreach (var entry in token.Children<Newtonsoft.Json.Linq.JProperty>())
            if (entry.Name != "Any")
                map[ScoreKey(entry.Name)] = (int)entry.Value;
        return new ScoreMap { Map = map };
    }

    /// <summary>Returns the key for points: the number of an item, or of the score group of a hit.</summary>
    int ScoreKey(string name) =>
        Enums.TryGetValue(typeof(ItemType), name, out var item) ? item
        : Enums.TryGetValue(typeof(HitReactionScoreGroup), name, out var group) ? group
        : throw new FormatException(
            $"There is no item and no score group '{name}'."
                + Nearest.Hint(
                    name,
                    Enums.NamesOf(typeof(ItemType)).Concat(Enums.NamesOf(typeof(HitReactionScoreGroup)))
                )
        );
}
