using System.Collections.Frozen;
using Engine.Rendering;
using Newtonsoft.Json;

namespace Pexa.Common.ImpactEffects.Authoring;

/// <summary>The visual and sound effects of the game. They are read from content/effects once, and then shared by all
/// worlds.</summary>
public sealed class EffectContent
{
    const string Folder = "effects";

    /// <summary>Name of the view slot at which an item's collect effect is played.</summary>
    public const string CollectSlot = "Collect";

    readonly Dictionary<string, EffectRecipe> _recipes = [];
    readonly ImpactEffectPreset[] _presets;
    readonly SkinImpactEffectsStorageBlob _bySkin;
    readonly SkinCollectEffectsStorageBlob _collects;

    public EffectContent(ContentFolder content)
    {
        var json = new AuthoredJson();
        foreach (var file in content.Names(Folder, "*.json"))
            _recipes.Add(Path.GetFileNameWithoutExtension(file), json.Read<EffectRecipe>(content, $"{Folder}/{file}"));
        foreach (var (name, recipe) in _recipes)
        foreach (var other in recipe.Skins.Values)
            if (!_recipes.ContainsKey(other))
                throw new ContentException(
                    $"{content.PathOf($"{Folder}/{name}.json")}: there is no effect '{other}'."
                        + $"{Nearest.Hint(other, _recipes.Keys)}"
                );

        Sounds =
        [
            .. _recipes
                .Values.Select(effect => effect.Sound)
                .Where(sound => sound.Length > 0)
                .Distinct()
                .Order(StringComparer.Ordinal),
        ];
        _presets =
        [
            .. _recipes.Select(effect => new ImpactEffectPreset
            {
                Id = Hash128.Of(effect.Key),
                Asset = Bake(effect.Key, effect.Value),
            }),
        ];
        var indexByHash = _recipes
            .Keys.Index()
            .ToFrozenDictionary(name => (int)NameHash<SkinEffectsListBlob>.Of(name.Item), name => name.Index);
        _bySkin = new SkinImpactEffectsStorageBlob(
            indexByHash,
            [
                .. _recipes.Select(effect => new SkinEffectsListBlob(
                    effect.Value.ToPreset(effect.Key),
                    effect.Value.Skins.ToFrozenDictionary(
                        skin => skin.Key,
                        skin => _recipes[skin.Value].ToPreset(skin.Value)
                    )
                )),
            ]
        );
        _collects = new SkinCollectEffectsStorageBlob(
            indexByHash,
            [
                .. _recipes.Select(effect => new SkinCollectEffectsListBlob(
                    Collect(effect.Key),
                    effect.Value.Skins.ToFrozenDictionary(skin => skin.Key, skin => Collect(skin.Value))
                )),
            ]
        );
    }

    /// <summary>The sounds of all effects, such as "hero/hit". Effects refer to them by their index in this
    /// list.</summary>
    public string[] Sounds { get; }

    /// <summary>Converters for all fields that refer to an effect by its name.</summary>
    public JsonConverter[] Converters =>
        [
            ContentConverters.For(token => NameHash<SkinEffectsListBlob>.Of(CheckName(ContentConverters.Text(token)))),
            ContentConverters.For(token => Find(ContentConverters.Text(token))),
        ];

    /// <summary>Finds an effect by name. An empty name gives an empty effect.</summary>
    public ImpactEffectActionPreset Find(string name) =>
        name.Length == 0 ? default : _recipes[CheckName(name)].ToPreset(name);

    /// <summary>Returns only the particles of an effect, for code that plays them by itself.</summary>
    public ParticleRecipe Particles(string name) => new() { Emitters = _recipes[CheckName(name)].Emitters };

    public void AddTo(World world)
    {
        var list = world.SingletonEntity<ImpactEffectPreset>();
        var presets = _presets.ToArray();
        foreach (var (index, recipe) in _recipes.Values.Index())
            if (recipe.Outline is { } outline)
                presets[index].OutlineZoneEntity = Template(world, outline);
        world.AddBuffer<ImpactEffectPreset>(list.IsNull ? world.Create() : list).CopyFrom(presets);
        world.SetSingleton(new SkinImpactEffectsStorage { Storage = _bySkin });
        world.SetSingleton(new SkinCollectEffectsStorage { Storage = _collects });
        world.SetSingleton(new ImpactEffectsConfig { EffectMaxDuration = 10 });
    }

    static Entity Template(World world, EffectRecipe.OutlineRecipe outline)
    {
        var zone = world.Create(
            new TemporaryOutlineZone
            {
                Bound = new BoundCollider { Type = BoundColliderType.Sphere, Max = new Vector3(outline.Radius) },
                Time = outline.Seconds,
                Color = outline.Color,
            }
        );
        world.Add(zone, LocalTransform.Identity);
        world.Add<Template>(zone);
        return zone;
    }

    string CheckName(string name) =>
        name.Length == 0 || _recipes.ContainsKey(name)
            ? name
            : throw new FormatException($"there is no effect '{name}'.{Nearest.Hint(name, _recipes.Keys)}");

    ItemSkinsCollectEffect Collect(string name) =>
        new()
        {
            CollectEffect = _recipes[name].ToPreset(name),
            CollectEffectSlot = NameHash<ViewLocoSlot>.Of(CollectSlot),
            PlayForOthers = _recipes[name].PlayForOthers,
            CollectEffectDuration = _recipes[name].Seconds,
        };

    ImpactEffectAssetBlob Bake(string name, EffectRecipe recipe) =>
        new()
        {
            SoundIndex = Array.IndexOf(Sounds, recipe.Sound),
            vfx =
                recipe.Emitters.Length == 0
                    ? null
                    : new Asset<ParticleRecipe>(name, () => new ParticleRecipe { Emitters = recipe.Emitters }),
            Light = recipe.Light,
            PositionOffset = recipe.At,
            RotationOffset = Euler.Xyz(recipe.Turn * Euler.ToRadians),
        };
}
