/*
 * Builds a world with twelve running heroes and measures its update against a limit of 1.5 ms.
 * Content, state machine, skeleton and animations are loaded first, since the heroes are assembled
 * from them. A hero consists of two entities that refer to each other: one for the character and
 * its movement, one for the visible body with its pose and animator. The systems and a fixed time
 * step are set last, so that the measured call is world.Update alone.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Character;
using Engine.Content;
using Engine.Entities;
using Engine.Netcode;
using Engine.Rendering;
using Engine.Transforms;
using Pexa.Client.Animations;
using Pexa.Common;
using Pexa.Common.Animation;
using Pexa.Common.Animation.Systems;
using Pexa.Common.Character;
using Pexa.Common.Character.Checkers.Components;
using Pexa.Common.Character.Skins;
using Pexa.Common.Character.Taunts;
using Pexa.Common.Combat.Authoring;
using Pexa.Common.LocoStateMachine.Serialization;

namespace Pexa.Bench;

/// <summary>Measures what the movement of the heroes costs in a frame of a full match.</summary>
static class AnimationRows
{
    [Row]
    static void Twelve_heroes_animated(Measure measure)
    {
        var content = ContentFolder.Find();
        var names = EnumNamesBlob.Read(content);
        var machine = new MachineLibrary(content, names)["character"];
        var skeleton = new AuthoredJson().Read<HeroRecipe>(content, "heroes/pip.json").BuildSkeleton();
        var animations = new AnimationLibrary(content).For(skeleton, HeroBody.Animator);
        // The world is disposed when the method returns, so the measurement has to be over by
        // then.
        using var world = new World("LocalWorld");
        new CombatContent(content, names).AddTo(world);
        new TauntContent(content).AddTo(world);
        world.Create(new CheckersPresets());
        world.SetSingleton(new NetworkTime { ServerTick = new NetworkTick(1) });
        world.Create(new TickRate());
        for (var i = 0; i < 12; i++)
        {
            var hero = world.Create();
            new CharacterBlueprint().AddTo(world, hero, LocalTransform.Identity, machine);
            // The blueprint must be added before this, as the body component is fetched from the
            // hero and changed in place. The speeds rise from 2 for the first hero to 7.5 for the
            // last.
            world.Get<KinematicCharacterBody>(hero).RelativeVelocity = new Vector3(0, 0, 2 + i * 0.5f);
            world.Get<KinematicCharacterBody>(hero).IsGrounded = true;
            var body = world.Create(LocalTransform.Identity);
            world.Add<LocalToWorld>(body);
            world.Add(body, new SkinnedBody(skeleton));
            world.Add(body, new SkinPose());
            // This link leads from the body to its hero; GradeEntity below leads back from the
            // hero to the body.
            world.Add(body, new AnimationParameterBufferLink { Value = hero });
            animations.AddTo(world, body, isPredicted: true);
            world.Get<ActualSkinData>(hero).GradeEntity = body;
            world.Buffer<AnimatorParameter>(body).SetValue(AnimatorHash.Of("State_Run"), true);
        }
        // The systems are listed by hand, so a new animation system counts in this row only after
        // it is added here.
        world.AddSystems([
            typeof(UpdateOriginalAnimatorState),
            typeof(PredictedAnimatorParameterSettingSystem),
            typeof(ApplyAnimationParameterFromProxySystem),
            typeof(CleanUpAnimationParameterProxySystem),
            typeof(OverrideAnimationStateApplySystem),
            typeof(PredictedAnimatorSystem),
            typeof(UpdateProxyAnimatorState),
            typeof(AnimatorParameterSettingSystem),
            typeof(NonPredictedApplyAnimationParameterFromProxySystem),
            typeof(NonPredictedCleanUpAnimationParameterProxySystem),
            typeof(PostureSystem),
            typeof(BodyPoseSystem),
        ]);
        // Time is set once, outside the measured call, so repeated updates get the same step of a
        // sixtieth of a second.
        world.Time = new WorldTime(0, 1 / 60f);
        measure.Within(
            "12 heroes: a tick and a frame of their animation",
            world.Update,
            TimeSpan.FromMilliseconds(1.5)
        );
    }
}
