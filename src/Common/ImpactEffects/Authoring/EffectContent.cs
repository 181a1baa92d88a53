using System.Collections.Frozen;
using System.Numerics;
using Engine.Content;
using Engine.Entities;
using Engine.Maths;
using Engine.Rendering;
using Engine.Transforms;
using Newtonsoft.Json;
using Pexa.Common.ImpactEffects.Settings;
using Pexa.Common.LevelManagement.Bounds;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.Structs;

namespace Pexa.Common.ImpactEffects.Authoring;

/// <summary>All effects, read from content/effects once and shared by all worlds.</summary>
public sealed class EffectContent
{
    const string Folder = "effects";

    /// <summary>The part of an item where the effect of taking it is played.</summary>
    public const string CollectSlot = "Collect";

    readonly Dictionary<string, EffectRecipe> recipes = [];
    readonly ImpactEffectPreset[] presets;
    readonly SkinImpactEffectsStorageBlob bySkin;
    readonly SkinCollectEffectsStorageBlob collects;

    public EffectContent(ContentFolder content)
    {
        var json = new AuthoredJson();
        foreach (var file in content.Names(Folder, "*.json"))
            recipes.Add(Path.GetFileNameWithoutExtension(file), json.Read<EffectRecipe>(content, $"{Folder}/{file}"));
        foreach (var (name, recipe) in recipes)
        foreach (var other in recipe.Skins.Values)
            if (!recipes.ContainsKey(other))
                throw new ContentException(
                    $"{content.PathOf($"{Folder}/{name}.json")}: there is no effect '{other}'."
                        + $"{Nearest.Hint(other, recipes.Keys)}"
                );

        Sounds =
        [
            .. recipes
                .Values.Select(effect => effect.Sound)
                .Where(sound => sound.Length > 0)
                .Distinct()
                .Order(StringComparer.Ordinal),
        ];
        presets =
        [
            .. recipes.Select(effect => new ImpactEffectPreset
            {
                Id = Hash128.Of(effect.Key),
                Asset = Bake(effect.Key, effect.Value),
            }),
        ];
        var places = recipes
            .Keys.Index()
            .ToFrozenDictionary(name => (int)NameHash<SkinEffectsListBlob>.Of(name.Item), name => name.Index);
        bySkin = new SkinImpactEffectsStorageBlob(
            places,
            [
                .. recipes.Select(effect => new SkinEffectsListBlob(
                    effect.Value.ToPreset(effect.Key),
                    effect.Value.Skins.ToFrozenDictionary(
                        skin => skin.Key,
                        skin => recipes[skin.Value].ToPreset(skin.Value)
                    )
                )),
            ]
        );
        collects = new SkinCollectEffectsStorageBlob(
            places,
            [
                .. recipes.Select(effect => new SkinCollectEffectsListBlob(
                    Collect(effect.Key),
                    effect.Value.Skins.ToFrozenDictionary(skin => skin.Key, skin => Collect(skin.Value))
                )),
            ]
        );
    }

    /// <summary>The sounds of all effects, such as "hero/hit". Effects name them by their places in this list.</summary>
    public string[] Sounds { get; }

    /// <summary>Readers of everything that names an effect.</summary>
    public JsonConverter[] Converters =>
        [
            ContentConverters.For(token => NameHash<SkinEffectsListBlob>.Of(Known(ContentConverters.Text(token)))),
            ContentConverters.For(token => Find(ContentConverters.Text(token))),
        ];

    /// <summary>An effect by name; no name gives none.</summary>
    public ImpactEffectActionPreset Find(string name) =>
        name.Length == 0 ? default : recipes[Known(name)].ToPreset(name);

    /// <summary>The particles of an effect alone, for what plays them in its own way.</summary>
    public ParticleRecipe Particles(string name) => new() { Emitters = recipes[Known(name)].Emitters };

    public void AddTo(World world)
    {
        var list = world.SingletonEntity<ImpactEffectPreset>();
        var own = presets.ToArray();
        foreach (var (index, recipe) in recipes.Values.Index())
            if (recipe.Outline is { } outline)
                own[index].OutlineZoneEntity = Template(world, outline);
        world.AddBuffer<ImpactEffectPreset>(list.IsNull ? world.Create() : list).CopyFrom(own);
        world.SetSingleton(new SkinImpactEffectsStorage { Storage = bySkin });
        world.SetSingleton(new SkinCollectEffectsStorage { Storage = collects });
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

    string Known(string name) =>
        name.Length == 0 || recipes.ContainsKey(name)
            ? name
            : throw new FormatException($"there is no effect '{name}'.{Nearest.Hint(name, recipes.Keys)}");

    ItemSkinsCollectEffect Collect(string name) =>
        new()
        {
            CollectEffect = recipes[name].ToPreset(name),
            CollectEffectSlot = NameHash<ViewLocoSlot>.Of(CollectSlot),
            PlayForOthers = recipes[name].PlayForOthers,
            CollectEffectDuration = recipes[name].Seconds,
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
