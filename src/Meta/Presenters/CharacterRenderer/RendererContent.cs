using Engine.Audio;
using Engine.Transforms;
using Pexa.Client;
using Pexa.Client.Audio;
using Pexa.Client.Cloth;
using Pexa.Common.Animation;
using Pexa.Common.Character;
using Pexa.Common.Match;
using Pexa.Common.Player;
using Pexa.Common.Utils;

namespace Pexa.Meta.CharacterRenderer;

/// <summary>Singleton that holds the part of a match's content that the heroes in menus need.</summary>
public sealed class RendererContent(MatchContent content, bool isDrawn) : IComponent
{
    /// <summary>
    /// Whether a hero can be shown without a stutter. The first call lets worker threads make the hero's bodies.
    /// </summary>
    public bool IsReady(Skin skin)
    {
        if (!isDrawn)
            return true;
        if (!content.Skins.Body(skin)!.Prepare().IsCompleted)
            return false;
        foreach (var body in content.Skins.GradesOf(skin.Id))
            body.Prepare();
        return true;
    }

    /// <summary>Returns the fine mesh for close-ups; null while it is being made.</summary>
    public Mesh? CloseUpOf(int id, int grade) =>
        content.Skins.GradesOf(id)[grade].CloseUp() is { IsCompletedSuccessfully: true } made ? made.Result : null;

    public void AddTo(World world, SceneStage stage, SoundMixer sound)
    {
        world.Create(this);
        content.AddLooksTo(world);
        world.Create(new BaseCharacterLink { MetaBaseCharacter = NewHeroTemplate(world) });
        MatchPresentation.AddForHeroes(world, content, sound);
        world.Create(new SkinPoolComponent(stage));

        // Heroes are coloured by their vertices, so each grade is one mesh without a texture.
        var meshes = world.AddBuffer<GradeBaseTextureRef>(world.Create());
        foreach (var id in world.Singleton<CharacterSkinReferenceMapBlob>().Blob.Keys)
        foreach (var (grade, body) in content.Skins.GradesOf(id).Index())
            meshes.Add(new GradeBaseTextureRef(id, grade, body.Name, null));
    }

    static Entity NewHeroTemplate(World world)
    {
        var hero = world.Create(LocalTransform.Identity);
        world.Add<LocalToWorld>(hero);
        world.Add<MetaCharacterTag>(hero);
        world.Add<Simulate>(hero);
        world.Add<Skin>(hero);
        world.Add<ActualSkinData>(hero);
        world.Add<GradeLink>(hero);
        world.Add<CharacterTauntData>(hero);
        world.Add<OverrideAnimationState>(hero);
        world.AddBuffer<SetAnimationParameter>(hero);
        world.AddBuffer<SetPickupAnimationParameter>(hero);
        world.Add<WithCleanUpBuffer>(hero);
        world.Add<Template>(hero);
        return hero;
    }
}
