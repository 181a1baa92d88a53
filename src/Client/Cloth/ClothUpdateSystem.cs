/*
 * Passes the quality preset's cloth settings on to everything that swings. Bodies get them in
 * their own Swinging component, while separate cloth is run through a SkinProvider on each
 * character. With cloth enabled, Dress gives providers to characters that lack one and updates
 * them all; with cloth disabled, Undress takes the providers away. All providers share one
 * SkinPoolComponent, which is created when first needed.
 */
using Engine.Animation;
using Pexa.Common.Palette;

namespace Pexa.Client.Cloth;

/// <summary>Simulates the swinging hair, capes and tails of bodies, and the separate cloth of their skins. The player's
/// quality preset says how many steps a second that takes, or switches it off.</summary>
[InGroup<PresentationGroup>]
[Before<Engine.Rendering.PresentMeshesSystem>]
[RunsIn(WorldKind.Client)]
public sealed class ClothUpdateSystem : SystemBase
{
    Query _characters = null!,
        _undressed = null!,
        _dressed = null!;

    protected override void OnCreate()
    {
        Require<PresetSingleton>();
        Require(_characters = Query().All<ActualSkinData, Health, ColorFillComponent>(), "a character");
        _undressed = Query().All<ActualSkinData, Health, ColorFillComponent>().Absent<SkinProviderComponent>();
        _dressed = Query<SkinProviderComponent>();
    }

    protected override void OnUpdate()
    {
        var settings = World.Singleton<PresetSingleton>().ClothSettings;
        var swinging = new Swinging
        {
            Frequency = settings.ClothFrequency,
            MaxSteps = settings.ClothMaxSimulationPerFrame,
        };
        foreach (var row in _characters)
        {
            var body = row.Get<ActualSkinData>().GradeEntity;
            if (!World.Has<Swinging>(body))
                continue;
            // Written in each update, so a change of preset reaches existing bodies and a new body
            // gets its settings too.
            World.SetEnabled<Swinging>(body, settings.EnableCloth);
            World.Get<Swinging>(body) = swinging;
        }
        if (settings.EnableCloth)
            Dress(swinging);
        else
            Undress();
    }

    void Dress(in Swinging swinging)
    {
        // The table or the stage may not exist yet; the characters then stay undressed and are
        // tried again in the next update.
        if (!World.TrySingleton(out SkinTableProvider provider) || !World.TrySingleton(out SceneStageLink link))
            return;
        if (!_undressed.IsEmpty)
        {
            if (!World.TrySingleton(out SkinPoolComponent pool))
                World.Create(pool = new SkinPoolComponent(link.Stage));
            // Adding the component takes the character out of this query, so the loop runs over a
            // copy.
            using var undressed = _undressed.Copy();
            foreach (var character in undressed)
                World.Add(character, new SkinProviderComponent(new SkinProvider(provider.Table, pool)));
        }
        var palette = World.Singleton<PaletteComponent>().Palette;
        foreach (var row in _dressed)
        {
            ref readonly var skin = ref row.Get<ActualSkinData>();
            // Follow reads this buffer, so a body without bones has to be left out here.
            if (!World.Has<BoneElement>(skin.GradeEntity))
                continue;
            var cloth = row.Get<SkinProviderComponent>().SkinProvider;
            // The layer comes before the skin, because pieces made by UpdateSkin start on the
            // layer that the provider knows.
            if (World.TryGet(skin.GradeEntity, out RenderFilterSettings seen))
                cloth.UpdateLayer(seen.Layer);
            cloth.UpdateSkin(skin, ShaderOf(World, skin), palette, row.Get<ColorFillComponent>());
            // Comes after UpdateSkin so that newly made pieces are shown or hidden too, and before
            // Follow, which decides from that whether to simulate.
            cloth.Show(!row.Get<Health>().IsDead);
            cloth.Follow(World, skin.GradeEntity, DeltaTime, swinging);
        }
    }

    /// <summary>Returns the special shader that a body is drawn with; null for the usual one.</summary>
    public static string? ShaderOf(World world, in ActualSkinData skin) =>
        skin.MetaShader > 0
        && world.Singleton<CharacterSkinReferenceMapBlob>().Blob.TryGetValue(skin.Id ?? 0, out var skinInfo)
        && skin.MetaShader <= skinInfo.MetaShaderCount
            ? world.SingletonBuffer<MetaShader>()[skinInfo.MetaShaderOffset + skin.MetaShader - 1].Shader
            : null;

    void Undress()
    {
        if (_dressed.IsEmpty)
            return;
        // Removing the component changes the query, so a copy is walked.
        using var dressed = _dressed.Copy();
        foreach (var character in dressed)
            World.Remove<SkinProviderComponent>(character);
    }
}
