using Pexa.Common.Character;

namespace Pexa.Meta.CharacterRenderer;

/// <summary>Shows a hero with the mesh of the match at first, and with a finer one as soon as that is made.</summary>
[InGroup<CharacterRendererUpdateGroup>]
public sealed class CloseUpSystem : SystemBase
{
    protected override void OnCreate() => Require<RendererContent>();

    protected override void OnUpdate()
    {
        foreach (var row in World.Query<MetaCharacterTag, ActualSkinData>())
            if (
                row.Get<ActualSkinData>() is { Id: { } id, Grade: { } grade } skin
                && World.Has<RenderMesh>(skin.GradeEntity)
            )
                if (World.Singleton<RendererContent>().CloseUpOf(id, grade) is { } mesh)
                    World.Get<RenderMesh>(skin.GradeEntity).Mesh = mesh;
    }
}
