/*
 * Compares the skin that each character wants with the one it has, and replaces the body when they
 * differ. ActualSkinData carries the state from GradeLoading through
 * GradeWaitForAnimatorInitialization to GradeLoaded. Each update first shows the bodies created in
 * an earlier one, then requests templates in UpdateGrade, then instantiates the loaded ones in
 * WaitAndInstantiateGrade and hides those. Showing must come before creating, so that a new body
 * stays hidden for its first frame.
 */
using Engine.Animation;
using Engine.Rendering;

namespace Pexa.Common.Character.Systems;

/// <summary>Gives each character the body of the skin and grade that it asks for. The new body is loaded first. It
/// becomes visible one frame after it was created, when its animator has been initialised.</summary>
[InGroup<SimulationGroup>]
public sealed class UpdateSkinSystem : SystemBase
{
    Query _dressed = null!,
        _characters = null!,
        _loaded = null!;
    /// <summary>
    /// Counts this system's own updates and is compared only with the number stored at
    /// instantiation: a body created in update 7 is shown in update 8.
    /// </summary>
    int _frame;

    protected override void OnCreate()
    {
        Require<CharacterSkinReferenceMapBlob>();
        _dressed = Query<ActualSkinData>();
        _characters = Query().All<Skin, ActualSkinData>();
        _loaded = Query().All<TemplateResult, GradeTag>();
    }

    protected override void OnUpdate()
    {
        _frame++;
        foreach (var row in _dressed)
        {
            ref var actual = ref row.Get<ActualSkinData>();
            if (
                actual.LoadingStatus != SkinGradeLoadedStatus.GradeWaitForAnimatorInitialization
                || _frame - actual.TickWhenAnimatorStartInitialization < 1
            )
                continue;
            actual.LoadingStatus = SkinGradeLoadedStatus.GradeLoaded;
            ShowMeshes(World, actual.GradeEntity, true);
        }
        UpdateGrade();
        if (!WaitAndInstantiateGrade())
            return;
        // Bodies from earlier updates have left this state in the loop above, so this hides just
        // the new ones. It has to follow the playback, which creates them.
        foreach (var row in _dressed)
            if (
                row.Get<ActualSkinData>() is
                { LoadingStatus: SkinGradeLoadedStatus.GradeWaitForAnimatorInitialization } actual
            )
                ShowMeshes(World, actual.GradeEntity, false);
    }

    void UpdateGrade()
    {
        var skins = World.Singleton<CharacterSkinReferenceMapBlob>().Blob;
        var grades = World.SingletonBuffer<SkinGradeReference>();
        using var commands = World.NewCommands();
        foreach (var row in _characters)
        {
            ref readonly var wanted = ref row.Get<Skin>();
            ref readonly var actual = ref row.Get<ActualSkinData>();
            // The wanted skin is stored as soon as it is requested, so loading isn't started
            // twice. A new character's Id is null, which differs even from a skin of grade 0.
            if (actual.Grade == wanted.Grade && actual.Id == wanted.Id)
                continue;
            if (!skins.TryGetValue(wanted.Id, out var skin) || wanted.Grade >= skin.SkinGradesCount)
                continue;
            var index = skin.SkinGradesOffset + wanted.Grade;
            if ((uint)index >= (uint)grades.Length)
                // No such body: the character keeps the present one.
                continue;

            // A tag without a Parent marks the outdated request: once it has loaded,
            // WaitAndInstantiateGrade finds no character for it and destroys it.
            if (World.Exists(actual.LoadingHandle))
                commands.Add(actual.LoadingHandle, new GradeTag());
            // The old body goes when the new one is requested, so the character has none until the
            // template is loaded.
            if (World.Exists(actual.GradeEntity))
                commands.Destroy(actual.GradeEntity);
            var request = commands.Create(new TemplateRequest(grades[index].Value));
            commands.Add(request, new GradeTag { Parent = row.Entity });
            commands.Set(
                row.Entity,
                new ActualSkinData
                {
                    Id = wanted.Id,
                    Grade = wanted.Grade,
                    LoadingStatus = SkinGradeLoadedStatus.GradeLoading,
                    LoadingHandle = request,
                }
            );
        }
        commands.Playback();
    }

    bool WaitAndInstantiateGrade()
    {
        var any = false;
        using var commands = World.NewCommands();
        foreach (var row in _loaded)
        {
            var character = row.Get<GradeTag>().Parent;
            if (!World.Exists(character))
            {
                commands.Destroy(row.Entity);
                continue;
            }
            if (!World.TryGet(character, out ActualSkinData actual))
                continue;

            var grade = commands.Instantiate(row.Get<TemplateResult>().Root);
            commands.Add(grade, new Parent(character));
            commands.Set(
                character,
                actual with
                {
                    GradeEntity = grade,
                    LoadingStatus = SkinGradeLoadedStatus.GradeWaitForAnimatorInitialization,
                    TickWhenAnimatorStartInitialization = _frame,
                }
            );
            commands.Set(character, new GradeLink { Grade = grade });
            commands.Add(grade, new AnimationParameterBufferLink { Value = character });
            // Lets the body be destroyed with its character; KeepBodySystem moves this entry when
            // it hands the body on.
            commands.Append(character, new CleanUpBuffer { Entity = grade });
            commands.Add<CharacterVisualBody>(grade);
            commands.AddOrigin(grade, row.Get<TemplateRequest>(), row.Get<TemplateResult>());
            // On a server or in a local game, all animators belong to the simulation; a client predicts only some of
            // them.
            var isOnlySeen = World.Has<MetaCharacterTag>(character) || World.Has<StageHeroTag>(character);
            if (World.IsClient ? World.Has<Predicted>(character) : !isOnlySeen)
                commands.Add<PredictedAnimator>(grade);
            // The request has done its work; if it stayed, the next update would create a second
            // body from it.
            commands.Destroy(row.Entity);
            any = true;
        }
        commands.Playback();
        return any;
    }

    /// <summary>Shows or hides all meshes of a body.</summary>
    public static void ShowMeshes(World world, Entity grade, bool show)
    {
        // Build lists the body before its bones. Only parts with a RenderMesh are switched, so
        // nothing happens in a world that doesn't present meshes.
        foreach (var part in world.TryBuffer<LinkedEntity>(grade))
            if (world.Has<RenderMesh>(part.Value))
                world.SetEnabled<RenderMesh>(part.Value, show);
    }
}
