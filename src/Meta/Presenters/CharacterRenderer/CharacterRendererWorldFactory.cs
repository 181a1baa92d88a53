using Engine.Animation;
using Engine.Audio;
using Engine.Content;
using Engine.Netcode;
using Engine.Transforms;
using Pexa.Client;
using Pexa.Client.AnimationEvents;
using Pexa.Client.Audio;
using Pexa.Client.Character;
using Pexa.Client.ImpactEffects;
using Pexa.Common.Animation.Systems;
using Pexa.Common.Character.Systems;
using Pexa.Common.ImpactEffects.Systems;
using Pexa.Common.LocoStateMachine;
using Pexa.Common.Utils.Systems;

namespace Pexa.Meta.CharacterRenderer;

/// <summary>Contains the renderer's own systems, which <see cref="CharacterRenderer"/> pauses all at once.</summary>
[InGroup<PresentationGroup>]
public sealed class CharacterRendererUpdateGroup : SystemGroup;

/// <summary>
/// Counts ticks in a world that has no match, because the sounds and effects of taunts are timed by ticks.
/// </summary>
[InGroup<SimulationGroup>(First = true)]
public sealed class RendererClockSystem : SystemBase
{
    /// <summary>
    /// Number of the first tick. A looping taunt moves its start back, and must never reach tick 0, which means "no
    /// taunt".
    /// </summary>
    const uint FirstTick = 10_000;

    static readonly TickRate Rate = new();

    double _elapsed;

    protected override void OnUpdate()
    {
        _elapsed += DeltaTime;
        var now = new NetworkTick(FirstTick + (uint)(_elapsed * Rate.SimulationTickRate));
        World.Singleton<NetworkTime>().ServerTick = now;
        ref var context = ref World.Singleton<WorldContext>();
        context.CurrentTick = now;
        context.DT = Rate.Step;
        context.SimulationTickRate = Rate.SimulationTickRate;
    }
}

/// <summary>
/// Creates worlds that contain only the heroes of the menus. They run the renderer's own systems, and those systems
/// of a match that make a hero seen and heard.
/// </summary>
public sealed class CharacterRendererWorldFactory(UserInterface ui, SoundMixer sound, MatchContentSource content)
{
    static readonly Type[] MatchSystems =
    [
        typeof(TemplateLoadSystem),
        typeof(MainAnimatorSystem),
        typeof(AnimationEventSystem),
        typeof(BodyPoseSystem),
        typeof(LocalToWorldSystem),
        typeof(OverrideAnimationStateApplySystemNonPredicted),
        typeof(NonPredictedApplyAnimationParameterFromProxySystem),
        typeof(NonPredictedCleanUpAnimationParameterProxySystem),
        typeof(UpdateSkinSystem),
        typeof(UpdateSkinColorSystem),
        typeof(UpdateMetaShaderSystem),
        typeof(CleanupCharacterRuntimeMaterial),
        typeof(AddCleanUpBufferSystem),
        typeof(PerformCleanUpBufferSystem),
    ];

    /// <summary>Creates a world, which the current host updates in every frame. The caller disposes it.</summary>
    public World Create(string postFix)
    {
        Log.Info("Create CharacterRendererWorld");
        var world = new World($"CharacterRendererWorld{postFix}", WorldRole.Client);
        world.Create(new NetworkTime());
        world.Create(new TickRate());
        world.Create(new WorldContext());
        world.Create(new SceneStageLink(ui.Stage));
        world.AddSystems([.. MatchSystems, .. World.FindSystems(WorldKind.Client, typeof(CharacterRenderer).Assembly)]);
        AddEffectsAndSounds(world, world.System<CharacterRendererUpdateGroup>());

        // Meshes of bodies are only made for a world that is drawn.
        var isDrawn = ui.Picture.Instant != null;
        world.Create(new RenderSceneLink(ui.Picture));
        if (isDrawn)
            world.AddSystem<PresentMeshesSystem>();
        new RendererContent(content.Get(), isDrawn).AddTo(world, ui.Stage, sound);
        GameHost.Current!.Add(world);
        return world;
    }

    /// <summary>
    /// Adds systems that belong to other groups in a match. Here they pause together with the heroes.
    /// </summary>
    static void AddEffectsAndSounds(World world, SystemGroup group)
    {
        world.AddSystem<AnimationEffectHandleSystem>(group);
        world.AddSystem<AnimationEffectBufferCleanSystem>(group);
        world.AddSystem<CharacterTauntAudioInitSystem>(group);
        world.AddSystem<PlayCharacterTauntAudioSystem>(group);
        world.AddSystem<CharacterTauntCleanupSystem>(group);
        world.AddSystem<ImpactEffectSystem>(group);
        world.AddSystem<ImpactEffectPresentationSystem>(group);
        world.AddSystem<AudioSoundServiceInitializationSystem>(group);
        world.AddSystem<AudioSoundSystem>(group);
        world.AddSystem<AudioSoundPlaySystem>(group);
        world.AddSystem<AudioSoundTrackPositionSystem>(group);
        world.AddSystem<AudioCleanupSoundSystem>(group);
        world.AddSystem<AudioSoundDestroySystem>(group);
        world.AddSystem<AudioCleanupOnDestroySoundSystem>(group);
        world.AddSystem<AudioUpdateFloatParametersSystem>(group);
    }
}
