/*
 * Gives body parts a copy of their original material with another shader when a character's chosen
 * MetaShader changes. OnUpdate compares the choice in Skin with the one last applied in
 * ActualSkinData and calls ReplaceShader for each part that can be drawn. The IDs of the
 * registered copies are kept in NeedToDisposeMaterial, from which CleanupCharacterRuntimeMaterial
 * later frees them.
 */
namespace Pexa.Client.Character;

/// <summary>Draws bodies with the special shader that their players have chosen. Each part gets its own material for
/// that.</summary>
[InGroup<SimulationGroup>]
[RunsIn(WorldKind.Client)]
public sealed class UpdateMetaShaderSystem : SystemBase
{
    Query _characters = null!;

    protected override void OnCreate()
    {
        _characters = Query().All<Skin, ActualSkinData>();
        Require<CharacterSkinReferenceMapBlob>();
        Require<MetaShader>();
        Require<RenderSceneLink>();
    }

    protected override void OnUpdate()
    {
        var skins = World.Singleton<CharacterSkinReferenceMapBlob>().Blob;
        var shaders = World.SingletonBuffer<MetaShader>();
        using var commands = World.NewCommands();
        foreach (var row in _characters)
        {
            var metaShader = row.Get<Skin>().MetaShader;
            ref var actual = ref row.Get<ActualSkinData>();
            // A choice that can't be applied yet, for instance because the body doesn't exist, is
            // not stored as applied, so it is tried again in the next update.
            if (
                metaShader == actual.MetaShader
                || !World.Exists(actual.GradeEntity)
                || !skins.TryGetValue(row.Get<Skin>().Id, out var skin)
                || metaShader > skin.MetaShaderCount
            )
                continue;
            actual.MetaShader = metaShader;
            foreach (var part in World.TryBuffer<LinkedEntity>(actual.GradeEntity))
                if (World.Has<RenderMesh>(part.Value) && World.Has<OriginalMaterialData>(part.Value))
                    ReplaceShader(
                        part.Value,
                        metaShader == 0 ? null : shaders[skin.MetaShaderOffset + metaShader - 1].Shader,
                        commands
                    );
        }
        commands.Playback();
    }

    /// <summary>
    /// A null shader only resets the part's material ID to 0. The earlier copy stays registered and
    /// recorded until another shader replaces it or the part is gone.
    /// </summary>
    void ReplaceShader(Entity part, string? shader, CommandBuffer commands)
    {
        ref var mesh = ref World.Get<RenderMesh>(part);
        mesh.MaterialId = 0;
        if (shader == null)
            return;
        var materials = World.Singleton<RenderSceneLink>().Scene.Materials;
        // The copy is taken from the original material, so changes of shader don't build on each
        // other and other parts keep theirs.
        var material = World.Get<OriginalMaterialData>(part).Material.Copy();
        material.Shader = shader;
        mesh.MaterialId = materials.Register(material);
        // The mesh already points to the new material here. If the record says 7 and the new ID is
        // 8, 7 is unregistered and the record becomes 8.
        if (World.TryGet(part, out NeedToDisposeMaterial earlier))
            materials.Unregister(earlier.MaterialID);
        commands.Add(part, new NeedToDisposeMaterial { MaterialID = mesh.MaterialId });
        commands.Add<NeedToDisposeMaterialAliveTag>(part);
    }
}
