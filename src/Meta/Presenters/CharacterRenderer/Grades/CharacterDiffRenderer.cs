/*
 * Compares the hero in a slot with another grade, mesh by mesh, and fades a highlight in and out
 * on the materials concerned. AnimateDiff gets the hero's own materials from OwnMaterials, looks
 * up each mesh by name in GradeBaseTextureStorage, and joins all fades into one sequence.
 * Disposing the result kills that sequence. Without a world or without parts nothing is animated,
 * and the result is an empty disposable.
 */
using Pexa.Common.Character;
using Pexa.Common.Player;

namespace Pexa.Meta.CharacterRenderer;

public sealed class CharacterDiffRendererSettings
{
    /// <summary>Seconds until the effect begins to fade out.</summary>
    public float Duration { get; set; } = 1.5f;
    public float FadeDuration { get; set; } = 0.5f;
}

/// <summary>Highlights the parts of a hero that another grade lacks or colours differently.</summary>
public sealed class CharacterDiffRenderer(CharacterDiffRendererSettings settings)
    : ICharacterDiffRenderer,
        IWorldContainer
{
    static readonly ShaderProperty PreviousBaseTexture = "_Previous_Base_Texture";
    static readonly ShaderProperty BaseColor = "_Base_Color";

    World? _world;

    public void SetWorld(World? world) => _world = world;

    public IDisposable AnimateDiff(Skin otherSkin, int currentCharacterId)
    {
        var parts = _world == null ? [] : OwnMaterials(_world, currentCharacterId);
        if (parts.Count == 0)
            return Disposable.Empty;

        var storage = _world!.Singleton<GradeBaseTextureStorage>();
        var effect = new Sequence().Unscaled();
        foreach (var (material, mesh) in parts)
        {
            // Both strengths start at 0, because the material may be the same copy that an
            // earlier, interrupted effect left partly lit.
            material.SetFloat(Shaders.TextureIndicate, 0);
            material.SetFloat(Shaders.ObjectIndicate, 0);
            var previous = storage.Get(otherSkin, mesh);
            // The other grade has this mesh too and neither side has a texture, so there is
            // nothing to compare.
            if (previous.HasMesh && previous.Texture == null && material.GetTexture(BaseColor) == null)
                continue;
            material.SetKeyword(Shaders.UsesIndicate, true);
            material.SetTexture(PreviousBaseTexture, previous.Texture);
            // A mesh that both grades have is lit through its texture; one that the other grade
            // lacks is lit as a whole.
            var alpha = previous.HasMesh ? Shaders.TextureIndicate : Shaders.ObjectIndicate;
            effect.Insert(0, material.FloatTo(alpha, 1, settings.FadeDuration));
            // Duration counts from the start of the sequence and includes the fade-in. With the
            // defaults the highlight rises from 0 to 0.5 s, holds until 1.5 s and is gone at 2 s.
            effect.Insert(settings.Duration, material.FloatTo(alpha, 0, settings.FadeDuration));
        }
        effect.OnKill(() => parts.ForEach(part => part.Material.SetKeyword(Shaders.UsesIndicate, false)));
        return Disposable.Create(() => effect.Kill());
    }

    /// <summary>
    /// Returns the materials of the hero in a slot. Each is replaced by a copy first, so that no other hero shines
    /// too. The list is empty for a hero with a special shader.
    /// </summary>
    static List<(Material Material, Mesh Mesh)> OwnMaterials(World world, int slot)
    {
        List<(Material, Mesh)> parts = [];
        if (!world.TryGet(world.HeroOf(slot), out ActualSkinData skin) || skin.MetaShader != 0)
            return parts;
        using var commands = world.NewCommands();
        foreach (var part in world.TryBuffer<LinkedEntity>(skin.GradeEntity))
        {
            if (!world.Has<RenderMesh>(part.Value))
                continue;
            var registry = world.Singleton<RenderSceneLink>().Scene.Materials;
            ref var renderMesh = ref world.Get<RenderMesh>(part.Value);
            // Id 0 means that the part still draws with its Material reference. Once a copy is
            // registered, later calls find its id here and reuse it.
            if (renderMesh.MaterialId == 0)
            {
                if (world.TryGet(part.Value, out NeedToDisposeMaterial earlier))
                    registry.Unregister(earlier.MaterialID);
                renderMesh.MaterialId = registry.Register(renderMesh.Material!.Copy());
                // Components are added through the buffer, because adding them now would change
                // entities while the loop still holds references into their data.
                commands.Add(part.Value, new NeedToDisposeMaterial { MaterialID = renderMesh.MaterialId });
                commands.Add<NeedToDisposeMaterialAliveTag>(part.Value);
            }
            parts.Add((registry.Get(renderMesh.MaterialId)!, renderMesh.Mesh!));
        }
        commands.Playback();
        return parts;
    }
}
