/*
 * Gives each menu hero one cloth provider, then refreshes that provider in every update from the
 * hero's ActualSkinData. The provider stays on the hero entity while the swinging runs on the
 * body, GradeEntity, so after a change of grade the same provider simply follows the new body.
 */
using Engine.Animation;
using Pexa.Client.Cloth;
using Pexa.Client.Rendering;
using Pexa.Common.Character;
using Pexa.Common.Palette;

namespace Pexa.Meta.CharacterRenderer;

/// <summary>
/// Lets the hair and tails of heroes in menus swing, and attaches their cloth. Unlike in a match, the quality
/// settings don't matter.
/// </summary>
[InGroup<CharacterRendererUpdateGroup>]
public sealed class ClothMetaUpdateSystem : SystemBase
{
    /// <summary>
    /// Given both to the body's Swinging component and to the cloth, so that the two move by the
    /// same settings.
    /// </summary>
    static readonly Swinging Swing = new() { Frequency = 60, MaxSteps = 3 };

    Query _withoutCloth = null!;

    protected override void OnCreate()
    {
        Require<SkinTableProvider>();
        Require<SkinPoolComponent>();
        Require<PaletteComponent>();
        _withoutCloth = Query().All<ActualSkinData, MetaCharacterTag>().Absent<SkinProviderComponent>();
    }

    protected override void OnUpdate()
    {
        if (!_withoutCloth.IsEmpty)
            AddProviders();
        foreach (var row in World.Query<SkinProviderComponent, ActualSkinData>())
        {
            var skin = row.Get<ActualSkinData>();
            var cloth = row.Get<SkinProviderComponent>().SkinProvider;
            // A body that is still loading, or that has no Swinging component, gives the cloth
            // nothing to follow, so the cloth is hidden.
            if (!World.Has<Swinging>(skin.GradeEntity))
            {
                cloth.Show(false);
                continue;
            }
            World.SetEnabled<Swinging>(skin.GradeEntity, true);
            World.Set(skin.GradeEntity, Swing);
            cloth.UpdateLayer(MenuLayer.Index);
            cloth.UpdateSkin(
                skin,
                ClothUpdateSystem.ShaderOf(World, skin),
                World.Singleton<PaletteComponent>().Palette,
                default
            );
            cloth.Show(skin.LoadingStatus == SkinGradeLoadedStatus.GradeLoaded);
            cloth.Follow(World, skin.GradeEntity, DeltaTime, Swing);
        }
    }

    void AddProviders()
    {
        var table = World.Singleton<SkinTableProvider>().Table;
        // Works on a copy, because adding the provider takes a hero out of this query during the
        // loop.
        using var heroes = _withoutCloth.Copy();
        foreach (var hero in heroes)
            World.Add(hero, new SkinProviderComponent(new SkinProvider(table, World.Singleton<SkinPoolComponent>())));
    }
}
