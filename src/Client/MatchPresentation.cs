/*
 * Fills a world with the singletons that the presentation systems wait for, built from the loaded
 * match content. A match uses AddTo, which includes AddForHeroes; the menus need only the latter.
 * Each call creates new entities, so a world should get just one of the two calls, and once.
 */
using Engine.Audio;
using Engine.Content;
using Engine.Tweens;
using Pexa.Common.KillEffect.Components;
using Pexa.Common.Match;
using Pexa.Common.Serialization;
using Pexa.Utils.Animator;

namespace Pexa.Client;

/// <summary>Adds the singletons that only worlds with picture and sound need.</summary>
public static class MatchPresentation
{
    public static void AddTo(World world, MatchContent content, SoundMixer sound)
    {
        AddForHeroes(world, content, sound);
        var effects = content.Items.Effects;

        // Serves as a template: KillEffectInstantiateSystem registers it with its pool and spawns
        // copies for the kills.
        var killEffect = new SceneObject("KillEffect");
        killEffect.Add<KillEffectHelper>().Recipe = effects.Particles("KillFlight");
        // The kill effect systems require this singleton, so they don't run in a world without it.
        world.Create(
            new KillEffectSingletonData
            {
                KillEffectObject = killEffect,
                SpawnVerticalOffset = 0.9f,
                DissolveCurve = BlobAnimationCurve.Smooth((0, 0), (0.35f, 0), (1.1f, 1)),
                PlayerKillsEffect = effects.Find("KillByMe"),
                PlayerGotIncomeEffect = effects.Find("KillIncome"),
                PlayerDeathEffect = effects.Find("KillOfMe"),
                OtherPlayerKillsEffect = effects.Find("Kill"),
            }
        );

        world.Create(new Traces(content.Content, effects, content.Machines["character"]));

        // The converters are built from the enums of this content, so both files are read against
        // the same definitions.
        var json = new AuthoredJson(GameConverters.For(content.Enums));
        world.Create(json.Read<TargetSelectionMarkSettings>(content.Content, "target-marks.json"));
        world.Create(json.Read<ScoreLeaderViewSingletonStorage>(content.Content, "leader-mark.json"));
    }

    /// <summary>Adds what heroes need to be drawn and heard, in a match or in the menus.</summary>
    public static void AddForHeroes(World world, MatchContent content, SoundMixer sound)
    {
        var effects = content.Items.Effects;
        // The service gets the sounds of the effects plus SoundExtensions.Body, which isn't taken
        // from the effects.
        world.Create(
            new SoundServiceSingletonStorage(new AudioSoundService(sound, [.. effects.Sounds, SoundExtensions.Body]))
        );
        world.Create(new CharactersSkinTypeSingletonStorage(content.Content, content.Enums, content.Skins));
        world.Create(new AnimationEventFXPresetComponent(content.Content, effects));
        world.Create(new SkinTableProvider(new SkinClothTable(content.Content, content.Skins)));
    }
}
