/*
 * Reads items, collectables and effects from content once, and turns them into the tables, buffers
 * and templates that item systems look up in a world. The constructor parses and checks the
 * recipes and registers a template for each visual under a name; AddTo then fills one world with
 * tables that refer to those names. The order of the item array ties the tables together, because
 * several parallel arrays are built from it and share one index by item number. Meshes are built
 * by worker threads on demand, and a template waits for its mesh only in a world with graphics.
 */
using System.Collections.Frozen;
using Engine.Animation;
using Engine.Modeling;
using Engine.Rendering;

namespace Pexa.Common.Items.Authoring;

/// <summary>Items, weapons, collectables and effects. They are read from content once, and then shared by all worlds.
/// To add a weapon, add a file to content/items.</summary>
public sealed class ItemContent
{
    const string Folder = "items",
        Collectables = "collectables.json",
        Constants = "constants.json",
        Floating = "floating.json";

    /// <summary>Skin ids are unique over all items: those of an item start at its number times this constant, with its
    /// base skin.</summary>
    const int SkinsPerItem = 10;

    /// <summary>
    /// The position in this array is the index that the tables use. Arrays that are read through
    /// indexByType must therefore be built from the whole array, unfiltered and in this order.
    /// </summary>
    readonly Item[] _items;
    readonly Dictionary<CollectablesType, CollectableRecipe> _collectables;
    readonly ConstantSingleton _constants;
    readonly ItemAnimationSingleton _floating;
    readonly EffectContent _effects;
    readonly TemplateLibrary _templates;
    /// <summary>
    /// Lazy, so the clips are only loaded when a template with an animator is first built. Access
    /// it under the lock in AddAnimator.
    /// </summary>
    readonly Lazy<AnimationLibrary> _animations;

    /// <summary>All items are attached to the root bone alone, so they can share one skeleton and one set of
    /// clips.</summary>
    readonly Skeleton _skeleton = new BodyRecipe().BuildSkeleton();
    /// <summary>
    /// The key is the look and the skin, so a projectile without a look of its own shares the mesh
    /// of its weapon.
    /// </summary>
    readonly Dictionary<(BodyRecipe, int), Lazy<Task<Mesh>>> _meshes = [];
    /// <summary>
    /// The same lazy meshes by the name of their visual, for MeshOfSkin. Two names can lead to one
    /// mesh.
    /// </summary>
    readonly Dictionary<string, Lazy<Task<Mesh>>> _meshesByVisual = [];
    readonly int _highestType;

    /// <summary>
    /// One item file. Name is the file name without extension; it goes into the names of the
    /// visuals and, for weapons, into the hash that joins their tables.
    /// </summary>
    sealed record Item(string Name, ItemType Type, ItemRecipe Recipe)
    {
        public int BaseSkin => Type.EnumValue * SkinsPerItem;

        /// <summary>
        /// The base skin comes first, even if the recipe lists no skins, and the others follow in
        /// ascending order. An item with number 12 and recipe skins 122 and 120 has [120, 122].
        /// AddShotViews and the skin names rely on this order.
        /// </summary>
        public int[] Skins => [BaseSkin, .. Recipe.Skins.Keys.Where(skin => skin != BaseSkin).Order()];

        public string Visual(int skin) => $"item/{Name}/{skin}";

        public string Shot(int skin) => $"shot/{Name}/{skin}";
    }

    sealed class CollectableRecipe
    {
        public CollectablesCommonData Data { get; set; }
        public BodyRecipe Look { get; set; } = new();
    }

    /// <param name="templates">Library to which the visuals of all items are added.</param>
    public ItemContent(ContentFolder content, EnumNamesBlob enums, TemplateLibrary templates)
    {
        _templates = templates;
        // Has to exist before the JSON reader below, which takes over its converters.
        _effects = new EffectContent(content);
        _animations = new Lazy<AnimationLibrary>(() => new AnimationLibrary(content));
        var json = new AuthoredJson([
            .. GameConverters.For(enums),
            .. _effects.Converters,
            ContentConverters.For(token => NameHash<ShakePresetBlob>.Of(ContentConverters.Text(token))),
        ]);
        _items = [.. content.Names(Folder, "*.json").Select(file => Read(Path.GetFileNameWithoutExtension(file)))];
        _collectables = json.Read<Dictionary<CollectablesType, CollectableRecipe>>(content, Collectables);
        _constants = json.Read<ConstantSingleton>(content, Constants);
        _floating = json.Read<ItemAnimationSingleton>(content, Floating);
        // A name without a number counts as 0. AddViews lists all ids up to this maximum.
        _highestType = enums
            .NamesOf(typeof(ItemType))
            .Max(name => enums.TryGetValue(typeof(ItemType), name, out var value) ? value : 0);

        foreach (var item in _items)
        foreach (var skin in item.Skins)
        {
            // Null for a base skin that the recipe doesn't list; the mesh is then built without
            // color overrides.
            var colors = item.Recipe.Skins.GetValueOrDefault(skin);
            AddVisual(item.Visual(skin), item.Recipe.Look, skin, colors, item.Recipe);
            // Projectile can't be null here, because Read has filled it in. No recipe is passed as
            // the held item, so a flying shot gets neither animator nor view slots, even if it
            // looks like its weapon.
            if (item.Recipe.Shots is { } shots)
                AddVisual(item.Shot(skin), shots.Projectile!, skin, colors);
        }
        foreach (var (type, recipe) in _collectables)
            AddVisual(Visual(type), recipe.Look, 0, null);

        Item Read(string name)
        {
            var file = $"{Folder}/{name}.json";
            var recipe = json.Read<ItemRecipe>(content, file);
            // The number is needed before anything else can be built: skin ids and the keys of the
            // tables derive from it.
            if (!enums.TryGetValue(typeof(ItemType), name, out var type))
                throw new ContentException(
                    $"{content.PathOf(file)}: '{name}' has no number yet. Give it a \"Number\" of its own."
                );
            // The pattern also rejects a list that is empty or null. Fractions 0.5 and 0 pass, but
            // 0.5 alone throws.
            if (recipe.Shots is { Hits: not [.., { Fraction: 0 }] })
                throw new ContentException(
                    $"{content.PathOf(file)}: the last of Hits must start at Fraction 0, or near hits do nothing."
                );
            recipe.Look.File = content.PathOf(file);
            // Without a look of its own, the projectile uses the very same object as the weapon,
            // which is what lets both share a mesh. The look's File must be set before this line
            // copies it.
            if (recipe.Shots != null)
                (recipe.Shots.Projectile ??= recipe.Look).File = recipe.Look.File;
            return new Item(name, type, recipe);
        }
    }

    public EffectContent Effects => _effects;

    public bool HasSkin(int skin) => _items.Any(item => item.Skins.Contains(skin));

    /// <summary>Returns the mesh for an item skin, which is created on a worker thread; null for an unknown
    /// skin.</summary>
    public Task<Mesh>? MeshOfSkin(int skin) =>
        _items.FirstOrDefault(item => item.Skins.Contains(skin)) is { } found
            ? _meshesByVisual[found.Visual(skin)].Value
            : null;

    /// <summary>Has worker threads make the meshes of all items. A world with graphics needs those of the shots at
    /// once, so it waits less the earlier this is called.</summary>
    public void BeginMeshes()
    {
        // Reading Value starts the task, and the Lazy keeps it, so further calls start nothing
        // twice. Nothing is awaited here; a failed build shows up where the result is read.
        foreach (var mesh in _meshes.Values)
            _ = mesh.Value;
    }

    /// <summary>Adds all tables that the systems for items, shots, hazards and collectables require. Tables that other
    /// parts of the content define are only added if they are missing.</summary>
    public void AddTo(World world)
    {
        // Comes first because AddShotViews asks the world for templates by name. A world that
        // already has templates keeps them.
        if (!world.HasSingleton<WorldTemplates>())
            world.UseTemplates(_templates);
        if (HasGraphics(world))
            BeginMeshes();
        _effects.AddTo(world);
        // Maps an item's number to its position in the array: items with the numbers 5, 2 and 9
        // give 5 to 0, 2 to 1 and 9 to 2.
        var indexByType = _items.Index().ToFrozenDictionary(item => item.Item.Type.EnumValue, item => item.Index);
        world.SetSingleton(
            new ItemCommonDataTable
            {
                DispenserTemplateEntity = NewLooseItem(world),
                ItemsCommonDataBlobAssetRef = new ItemCommonDataTableBlob(
                    indexByType,
                    [.. _items.Select(item => Bake(item.Recipe.Use))],
                    [
                        .. _items.Select(item =>
                            (int)NameHash<TargetSelectionPresetSingleton.Preset>.Of(item.Recipe.Target)
                        ),
                    ],
                    [.. _items.Select(item => item.Recipe.Data)]
                ),
            }
        );
        AddViews(world);
        AddWeapons(world, indexByType);
        world.SetSingleton(
            new CollectablesCommonDataTable
            {
                ItemsCommonDataBlobAssetRef = new CollectablesCommonDataTableBlob(
                    _collectables.ToFrozenDictionary(entry => (int)entry.Key, entry => entry.Value.Data)
                ),
            }
        );
        // SetSingleton returns the entity of the constants, so the floating settings end up on
        // that same entity.
        world.Add(world.SetSingleton(_constants), _floating);
        Ensure(new KillEffectMaxLifeTimeDuration { Value = 2 });
        Ensure(new KillScoreSettings { NonSuicideTimeout = 6 });
        Ensure(new DefaultDeathInfo());

        // Creates an entity for the value only if none in the world has this component. Values
        // from elsewhere must therefore be in the world before AddTo runs in order to replace
        // these defaults.
        void Ensure<T>(T value)
            where T : IComponent
        {
            if (world.Query<T>().IsEmpty)
                world.Create(value);
        }
    }

    /// <summary>
    /// Derives mode flags from the numbers, so that a recipe needn't state both. Charges of 5 with
    /// an ExpiringTime of 0 add only HasCharges; flags that the recipe sets itself remain. AddTo
    /// calls this for each world, and repeating it gives the same result.
    /// </summary>
    static ItemConsumables Bake(ItemConsumables use)
    {
        if (use.Charges > 0)
            use.Mode |= ItemConsumableMode.HasCharges;
        if (use.ExpiringTime > 0)
            use.Mode |= ItemConsumableMode.HasTimer;
        // Zero counts as not given and becomes 1, so a recipe can't ask for 0 here.
        if (use.UsingExpireCharges == 0)
            use.UsingExpireCharges = 1;
        return use;
    }

    /// <summary>
    /// Builds the tables for how items look. The visuals of all items lie in one flat list, and
    /// views tells for each pair of item number and skin where its entry is. If the first item has
    /// two skins and the second has one, First is 0, 1 and 2, while Index is 0, 0 and 1.
    /// </summary>
    void AddViews(World world)
    {
        var views = new Dictionary<ItemSkinPair, FirstIndexAndLength>();
        var visuals = new List<ItemSkinVisualElement>();
        foreach (var (index, item) in _items.Index())
        foreach (var skin in item.Skins)
        {
            // Must run before the visual is added, because the current count is the position that
            // the visual is about to get.
            views.Add(
                new ItemSkinPair(item.Type.EnumValue, skin),
                new FirstIndexAndLength
                {
                    First = visuals.Count,
                    Length = 1,
                    Index = index,
                }
            );
            visuals.Add(
                new ItemSkinVisualElement { EntityTemplateReference = TemplateReference.Of(item.Visual(skin)) }
            );
        }
        world.SetSingleton(
            new ItemSkinsDataTable
            {
                ItemsSkinsBlob = new ItemSkinsDataBlob(
                    views.ToFrozenDictionary(),
                    _items.ToFrozenDictionary(item => item.Type.EnumValue, item => item.BaseSkin),
                    [.. _items.Select(item => new[] { Attach(item.Recipe) })]
                ),
            }
        );
        // Only items whose recipe has OnOffer get an entry for their pose; a lookup for the others
        // finds nothing. The progress bar is segmented as soon as an item has charges, even if it
        // also has a time limit.
        world.SetSingleton(
            new ItemsViewDataTable
            {
                ItemsViewBlob = new ItemsViewDataTableBlob(
                    false,
                    _items
                        .Where(item => item.Recipe.OnOffer != null)
                        .ToFrozenDictionary(
                            item => item.Type.EnumValue,
                            item => new ItemDispenserDefatulPositionComponent
                            {
                                EnableModelHolderTransformOverride = true,
                                Position = item.Recipe.OnOffer!.At,
                                Rotation = item.Recipe.OnOffer.Turn,
                            }
                        ),
                    FrozenDictionary<int, int>.Empty,
                    _items.ToFrozenDictionary(
                        item => item.Type.EnumValue,
                        item => new ItemProgressBarVisualData
                        {
                            ProgressBarVisualType = (int)(
                                item.Recipe.Use.Charges > 0
                                    ? ItemProgressBarVisualType.Segmented
                                    : ItemProgressBarVisualType.Continuous
                            ),
                            ItemIconPath = item.Recipe.Icon,
                            ItemNameAlias = item.Recipe.Title,
                        }
                    )
                ),
            }
        );
        // The second part of the name is the skin's position in Skins, not its id: skins 120 and
        // 122 are named 0 and 1. Adding a skin with a lower id thus shifts the names of those
        // after it.
        var skinNames =
            from item in _items
            from skin in item.Skins.Index()
            select (new ItemSkinPair(item.Type.EnumValue, skin.Item), (item.Name, $"{skin.Index}"));
        world.SetSingleton(new ItemSkinsNameDataTable(skinNames.ToDictionary()));
        world.SetSingleton(new MetaPickupVisualOverrideStorage());

        // Reuses the entity that already has the id list, or creates one. All the lists below are
        // put on this single entity.
        var lists = world.SingletonEntity<ItemIdElement>();
        if (lists.IsNull)
            lists = world.Create();
        // Runs from 0 to the highest number without gaps, including numbers that have no item
        // file, so each element's position equals its id.
        world
            .AddBuffer<ItemIdElement>(lists)
            .CopyFrom([.. Enumerable.Range(0, _highestType + 1).Select(type => new ItemIdElement { Id = type })]);
        // Has to keep the order of the flat list, because First in the skin table is a position in
        // it.
        world.AddBuffer<ItemSkinVisualElement>(lists).CopyFrom([.. visuals]);
        world.AddBuffer<ItemTableVisual>(lists).Clear();
        world.AddBuffer<MetaPickupVisualOverrideElement>(lists).Clear();
        // GetValues sorts by number, so Skip drops the lowest value and position 0 belongs to the
        // second one. A type without a recipe still gets an entry, which keeps the positions of
        // the others.
        world
            .AddBuffer<CollectablesTableVisual>(lists)
            .CopyFrom([
                .. Enum.GetValues<CollectablesType>()
                    .Skip(1)
                    .Select(type => new CollectablesTableVisual
                    {
                        EntityTemplateReference = TemplateReference.Of(Visual(type)),
                    }),
            ]);
    }

    /// <summary>
    /// Uses two kinds of index. indexByType counts all items, while indexes counts only those with
    /// shots: if only the second of three items shoots, its item index is 1 but its weapon index is
    /// 0. The way from one to the other is the name hash, which the first table yields for an item
    /// and the others take as their key.
    /// </summary>
    void AddWeapons(World world, FrozenDictionary<int, int> indexByType)
    {
        Item[] weapons = [.. _items.Where(item => item.Recipe.Shots != null)];
        var indexes = weapons.Index().ToFrozenDictionary(weapon => Hash(weapon.Item), weapon => weapon.Index);
        // Items without shots get an entry too, so that the array stays parallel to the items.
        // Only where IsRangedWeapon is true do the weapon tables have the hash.
        world.SetSingleton(
            new ItemWithRangedWeaponAssociationSingletonStorage
            {
                ItemsRangedWeaponDataBlob = new ItemWithRangedWeaponAssociationDataTableBlob(
                    indexByType,
                    [
                        .. _items.Select(item => new RangedWeaponSettingsHashData
                        {
                            IsRangedWeapon = item.Recipe.Shots != null,
                            RangedWeaponSettingsHash = Hash(item),
                        }),
                    ]
                ),
            }
        );
        // Returns the entity that also carries the buffers for projectiles and their views. The
        // default projectile has the radius of an untouched ShotRecipe.
        var settings = world.SetSingleton(
            new RangedWeaponsSettingsSingletonStorage
            {
                DefaultProjectileTemplateEntity = NewProjectile(world, "shot", new ShotRecipe().ProjectileRadius),
                RangedWeaponsSettingsBlob = new RangedWeaponsSettingsSingletonStoreBlob(
                    weapons.ToFrozenDictionary(Hash, weapon => weapon.Recipe.Shots!.Bake()),
                    indexes,
                    [.. weapons.Select(weapon => weapon.Recipe.Shots!.Hits)],
                    indexes
                ),
            }
        );
        // One template for each weapon, in the order of the weapons array, so that the weapon
        // index fits here as well.
        world
            .AddBuffer<RangedWeaponProjectileGroupElement>(settings)
            .CopyFrom([
                .. weapons.Select(weapon => new RangedWeaponProjectileGroupElement
                {
                    ProjectileTemplateEntity = NewProjectile(
                        world,
                        $"shot of {weapon.Type}",
                        weapon.Recipe.Shots!.ProjectileRadius
                    ),
                }),
            ]);
        // Comes after the settings were stored, because it writes the default view into that
        // component.
        AddShotViews(world, settings, weapons);
    }

    /// <summary>
    /// The key that joins all weapon tables. It depends on the file name alone, so renaming a file
    /// changes it.
    /// </summary>
    static int Hash(Item item) => NameHash<RangedWeaponPreset>.Of(item.Name);

    /// <summary>Adds the visuals of projectiles: each projectile looks as the skin of its weapon defines.</summary>
    static void AddShotViews(World world, Entity settings, Item[] weapons)
    {
        var views = world.AddBuffer<RangedWeaponProjectileViewElement>(settings);
        // Empties the list in case the world was filled before, since the positions below count
        // from its current length.
        views.Clear();
        var skins = new List<RangedWeaponProjectileSkinData>();
        foreach (var weapon in weapons)
        {
            // Position of this weapon's first view. After a weapon with two skins, first is 2, and
            // skins 130 and 131 of the next weapon are mapped to 2 and 3.
            var first = views.Length;
            foreach (var skin in weapon.Skins)
            {
                var view = world.Template(weapon.Shot(skin));
                world
                    .Buffer<RangedWeaponProjectileViewElement>(settings)
                    .Add(new RangedWeaponProjectileViewElement { ProjectileViewEntity = view });
            }
            skins.Add(
                new RangedWeaponProjectileSkinData(
                    first,
                    weapon.Skins.Index().ToFrozenDictionary(skin => skin.Item, skin => first + skin.Index)
                )
            );
        }
        world.SetSingleton(
            new RangedWeaponProjectileSkinStorage
            {
                Storage = new RangedWeaponProjectileSkinStorageBlob(
                    weapons.Index().ToFrozenDictionary(weapon => Hash(weapon.Item), weapon => weapon.Index),
                    [.. skins]
                ),
            }
        );
        // The default is the base skin of the first weapon, as base skins come first. The check
        // covers content without any weapons, where the list is empty.
        if (views.Length > 0)
            world.Get<RangedWeaponsSettingsSingletonStorage>(settings).DefaultProjectileViewObject = views[
                0
            ].ProjectileViewEntity;
    }

    static ItemAttachHierarchy Attach(ItemRecipe recipe)
    {
        // An item without a place of its own for being put away stays where it is in use.
        var putAway = recipe.PutAway ?? recipe.InUse;
        return new ItemAttachHierarchy
        {
            ActiveAttach = recipe.InUse.Transform,
            ActiveBone = recipe.InUse.Bone,
            InactiveAttach = putAway.Transform,
            InactiveBone = putAway.Bone,
        };
    }

    /// <summary>Creates the template for dropped items.</summary>
    static Entity NewLooseItem(World world)
    {
        // Carries much of what DispenserTrait gives a placed dispenser, but no ItemDispenser and
        // no link to a pool.
        var item = NewBody(world, 0.7f, ItemLayers.Triggers);
        world.Add(item, Replicated.Template("loose item", ReplicaKind.Predicted));
        world.Add(item, new ItemDispenserState());
        world.Add(item, new ItemConsumableData());
        world.Add<TemporaryDispenserTag>(item);
        world.Add<WithCleanUpBuffer>(item);
        world.Add(item, new ItemDispenserViewData());
        world.Add(item, new ItemDispencerAnimationViewData { IsDropDispenser = true, Scale = 1 });
        world.Add(item, new CheckWallDispenserTag { CollisionFilter = ItemLayers.Scenery });
        world.Add(item, new MovingDispenserTag { BelongLayer = ItemLayers.Scenery, Radius = 0.8f });
        return item;
    }

    /// <summary>
    /// Creates the template for a shot. It is only the simulated body; the look comes from the
    /// separate view templates, so skins don't need bodies of their own.
    /// </summary>
    static Entity NewProjectile(World world, string name, float radius)
    {
        var projectile = NewBody(world, radius, ItemLayers.Shots);
        world.Add(projectile, Replicated.Template(name, ReplicaKind.Predicted));
        world.Add(projectile, new PhysicsVelocity());
        world.Add(projectile, new GravityFactor());
        world.Add(projectile, new RangedWeaponProjectile());
        world.Add<RangedWeaponProjectileTickTag>(projectile);
        // The tag stays on the template but starts disabled, so a shot can be switched on without
        // adding a component. It must be added before it can be disabled.
        world.SetEnabled<RangedWeaponProjectileTickTag>(projectile, false);
        return projectile;
    }

    /// <summary>
    /// Common base of the templates for loose items and shots: a trigger sphere around the entity's
    /// origin, marked as a template. The callers add everything that differs.
    /// </summary>
    static Entity NewBody(World world, float radius, CollisionFilter filter)
    {
        var body = world.Create(LocalTransform.Identity);
        world.Add<LocalToWorld>(body);
        world.Add<Template>(body);
        world.Add(
            body,
            new PhysicsCollider(Collider.Sphere(new SphereGeometry(default, radius), filter, ItemLayers.Trigger))
        );
        return body;
    }

    /// <summary>
    /// Shared by all visuals made here. Skins differ in their meshes instead, because their colors
    /// go into BuildMesh.
    /// </summary>
    public static readonly Material Material = new("items", Shaders.Hero);

    /// <summary>
    /// The constructor registers templates under this name and AddViews refers to them by it, so
    /// both must call this method.
    /// </summary>
    static string Visual(CollectablesType type) => $"collectable/{type}";

    /// <summary>Adds the template for a visual. Its mesh takes a while to create, so this is done once, in the
    /// background, as soon as a world with graphics exists.</summary>
    void AddVisual(
        string name,
        BodyRecipe body,
        int skin,
        IReadOnlyDictionary<string, string>? colors,
        ItemRecipe? held = null
    )
    {
        // For a look and skin that are already known, the existing mesh is used and the name and
        // colors of this call have no effect on it. The Lazy makes sure that worlds on several
        // threads start only one task.
        if (!_meshes.TryGetValue((body, skin), out var mesh))
            _meshes[(body, skin)] = mesh = new Lazy<Task<Mesh>>(() =>
                Task.Run(() => body.BuildMesh(name, body.BuildSkeleton(), colors))
            );
        _meshesByVisual[name] = mesh;
        // The function gets the world as its argument, so one registration serves all worlds that
        // share the library.
        _templates.Add(
            name,
            world =>
            {
                var visual = world.Create(LocalTransform.Identity);
                world.Add<LocalToWorld>(visual);
                // The state of the animator is replicated, so a server needs it too.
                if (held?.Animator is { } animator)
                    AddAnimator(world, visual, animator);
                // Returns before mesh.Value is read, so a server neither starts nor awaits a mesh
                // here.
                if (!HasGraphics(world))
                    return visual;
                // Blocks the thread until the mesh is finished, and throws the build's own
                // exception if it failed.
                world.Add(visual, new RenderMesh(mesh.Value.GetAwaiter().GetResult(), Material));
                world.Add<EnableVisableOutlineProperty>(visual);
                world.Add<HeldBySubjectProperty>(visual);
                if (held != null)
                    AddSlots(world, visual, held);
                // Only AddAnimator adds a SkinnedBody, so visuals without an animator need no
                // pose.
                if (world.Has<SkinnedBody>(visual))
                    world.Add(visual, new SkinPose());
                return visual;
            }
        );
    }

    void AddAnimator(World world, Entity visual, string animator)
    {
        // The worlds of a server share this content, and each runs on its own thread.
        lock (_animations)
            _animations.Value.For(_skeleton, animator).AddTo(world, visual, isPredicted: false);
        world.Add(visual, new SkinnedBody(_skeleton));
    }

    /// <summary>Adds the view slots of an item, which attacks and pickups enable for a while: one for the collect
    /// effect, and one for the ribbon of a swing.</summary>
    static void AddSlots(World world, Entity visual, ItemRecipe recipe)
    {
        // Maps the hash of a slot's name to the slot's position in the buffer.
        var map = new Dictionary<uint, int>();
        var linked = world.AddBuffer<LinkedEntity>(visual);
        linked.Add(new LinkedEntity(visual));
        var slots = world.AddBuffer<ViewLocoSlot>(visual);
        // The collect slot always gets position 0; the ribbon's slot follows at 1 if the recipe
        // has a ribbon.
        Add(EffectContent.CollectSlot, default);
        if (recipe.Ribbon is { } ribbon)
            world.Add(Add("Trail", ribbon.At), new ItemRibbon { Color = ribbon.Color, Width = ribbon.Width });
        // Stays after the calls of Add, so that the map is complete when the blob receives it.
        world.Add(visual, new ItemViewSlots { Blob = new ItemViewSlotsBlob(map) });

        // Creates a slot as a disabled child of the visual, and enters it in the linked entities,
        // the map and the buffer, which have to stay in step. Two names with the same hash would
        // make map.Add throw.
        Entity Add(string name, Vector3 at)
        {
            var slot = world.Create(LocalTransform.At(at));
            world.Add<LocalToWorld>(slot);
            world.Add(slot, new Parent(visual));
            world.SetActive(slot, false);
            linked.Add(new LinkedEntity(slot));
            var hash = NameHash<ViewLocoSlot>.Of(name);
            // The length before the slot is added is the position that it will get, so this line
            // must precede slots.Add.
            map.Add(hash, slots.Length);
            slots.Add(
                new ViewLocoSlot
                {
                    Value = slot,
                    Type = SlotType.Effect,
                    Hash = hash,
                }
            );
            return slot;
        }
    }

    /// <summary>
    /// A world counts as having graphics if it has the system that presents meshes. That system
    /// must exist before AddTo runs or templates are built, or the visuals are made as on a server,
    /// without meshes and slots.
    /// </summary>
    static bool HasGraphics(World world) => world.TrySystem<PresentMeshesSystem>() != null;
}
