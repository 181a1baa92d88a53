using Engine.Audio;
using Pexa.Common.Audio.Settings;
using Pexa.Common.Base;

namespace Pexa.Client.Audio;

public static class SoundExtensions
{
    /// <summary>Parameter that is 1 for what happens to the player's own hero, such as a blow.</summary>
    public const string OnMeParameter = "on_me";

    /// <summary>Parameter that is 1 for what other heroes do to each other.</summary>
    public const string AmongOthersParameter = "among_others";

    /// <summary>What is heard of a hero who is struck, besides the blow.</summary>
    public const string Body = "hero/body";

    /// <summary>Plays a sound at a position.</summary>
    public static void MakeSound(
        this World world,
        SoundDefinitionSettings definition,
        Vector3 position = default,
        float volume = 1
    )
    {
        var sound = world.Create(new Sound { Index = definition.Index });
        world.Add(sound, new Volume { Value = volume });
        world.Add(sound, new LocalTransform { Position = position });
        if (definition.FloatParameters.Length == 0)
            return;
        var parameters = world.AddBuffer<FloatParameter>(sound);
        foreach (var parameter in definition.FloatParameters)
            parameters.Add(new FloatParameter { Value = parameter.DefaultValue });
    }

    /// <summary>Lets a hero cry out with its own voice.</summary>
    /// <param name="delay">Seconds until then.</param>
    public static void CryOut(this World world, in Skin hero, string path, float volume = 1, float delay = 0)
    {
        if (
            !world.TrySingleton(out SoundServiceSingletonStorage sounds)
            || !world.TrySingleton(out CharactersSkinTypeSingletonStorage voices)
            || sounds.Service.Mixer.Create(path) is not { } cry
        )
            return;
        voices.Apply(cry, hero.Id);
        cry.Volume = volume;
        cry.Start(delay);
    }

    /// <summary>Starts a loop that is heard everywhere, for as long as the entity keeps the
    /// <see cref="ReleaseObjectComponent"/> that it gets here. Returns null in a world without sound.</summary>
    public static SoundEmitter? AddEmitter(this World world, Entity owner, string path)
    {
        if (
            !world.TrySingleton(out SceneStageLink scene)
            || !world.TrySingleton(out SoundServiceSingletonStorage sounds)
        )
            return null;
        var emitter = scene.Stage.Create(path).Add<SoundEmitter>();
        emitter.SetDependency(sounds.Service.Mixer);
        emitter.Sound = Hash128.Of(path);
        emitter.Play();
        world.Add(owner, new ReleaseObjectComponent { SceneObjectRef = emitter.Object });
        return emitter;
    }

    /// <summary>Records a command that plays a sound. The sound may follow its target and depend on its character and
    /// item.</summary>
    public static void MakeSound(
        this CommandBuffer commands,
        Entity target,
        int pickupType,
        int pickupSkinId,
        SoundDefinitionSettings definition,
        Entity character,
        Vector3 position = default,
        bool pawnEffectsAsChild = false,
        float volume = 1,
        bool isOnMe = false,
        bool isAmongOthers = false
    )
    {
        var sound = commands.Create(new Sound { Index = definition.Index });
        commands.Add(sound, new Volume { Value = volume });
        commands.Add(sound, new LocalTransform { Position = position });
        if (pawnEffectsAsChild)
            commands.Add(sound, new TrackPosition { Target = target });
        if (!character.IsNull)
            commands.Add(sound, new AudioCharacterLink { CharacterEntity = character });
        if (definition.SendSkinType)
            commands.Add<AudioCharacterSkin>(sound);
        if (definition.SendPickupSkinType)
            commands.Add(sound, new AudioPickupSkin { PickupType = pickupType, PickupSkinId = pickupSkinId });
        if (definition.SendSurfaceType)
            commands.Add<AudioSurface>(sound);
        foreach (var parameter in definition.FloatParameters)
        {
            var isTrue = parameter.Name switch
            {
                OnMeParameter => isOnMe,
                AmongOthersParameter => isAmongOthers,
                _ => false,
            };
            commands.Append(sound, new FloatParameter { Value = isTrue ? 1 : parameter.DefaultValue });
        }
    }
}
