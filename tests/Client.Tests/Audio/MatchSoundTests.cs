/*
 * Tests which sounds a running match makes, and with which parameters. Most tests start a shown
 * match, wait until play begins, put entities or requests into its world by hand, and run frames
 * until the expected event plays. They find it by its path among the world's sounds. The tests of
 * the voices and of the sound names need only a mixer and the content.
 */
using System.Numerics;
using Engine.Audio;
using Engine.Entities;
using Engine.Transforms;
using Pexa.Client.Audio;
using Pexa.Client.Character;
using Pexa.Common.Character;
using Pexa.Common.Character.Processors.LocoProcessors;
using Pexa.Common.Enums;
using Pexa.Common.ImpactEffects;
using Pexa.Common.Player;
using Pexa.Generated;

namespace Pexa.Tests;

/// <summary>
/// Tests of one collection don't run side by side, so the matches of this class don't run at the
/// same time.
/// </summary>
[Collection(nameof(ShownMatch))]
public sealed class MatchSoundTests
{
    static readonly ItemType CorkGun = new(20);

    /// <summary>
    /// Collects the events of a path that have not stopped, so one that is still fading out counts
    /// too. The list is made anew on each call and comes in the order of the query, which is why
    /// callers sort it or expect a single sound.
    /// </summary>
    static List<EventInstance> Playing(ShownMatch game, string path)
    {
        var playing = new List<EventInstance>();
        foreach (var row in game.World.Query<AudioSound>())
            if (
                row.Get<AudioSound>().Event is { State: not PlaybackState.Stopped } sound
                && sound.Description.Path == path
            )
                playing.Add(sound);
        return playing;
    }

    /// <summary>Waits for the particles of an effect. On a busy machine they can take longer than an effect waits for them,
    /// as the test's time runs faster than the clock.</summary>
    static void Load(ShownMatch game, string effect)
    {
        foreach (var preset in game.World.SingletonBuffer<ImpactEffectPreset>())
            if (preset.Id == Hash128.Of(effect))
                preset.Asset.vfx?.Wait();
    }

    [Fact]
    public void Steps_sound_like_the_floor_and_shouts_like_the_hero()
    {
        using var game = new ShownMatch("toybox");
        // The number of the surface is looked up by name, so the test doesn't depend on the order
        // of the enum.
        ShownMatch.Content.Enums.TryGetValue(typeof(SurfaceType), "Rubber", out var rubber);
        game.UntilPlay();

        game.Until(() => Playing(game, "hero/step").Exists(step => step.GetParameter("surface") == rubber));
        game.Until(() => Playing(game, "voice/effort").Exists(shout => shout.GetParameter("skin_vo") > 0));
    }

    [Fact]
    public void A_blow_sounds_different_to_whoever_gives_it_takes_it_or_stands_by()
    {
        using var game = new ShownMatch("training");
        game.UntilPlay();
        Load(game, "Punch");
        Load(game, "Struck");
        // The rival is only a tagged entity with a place in the world. That is enough to give and
        // take blows here.
        var rival = game.World.Create(new CharacterTag());
        game.World.Add(rival, new LocalToWorld(Matrix4x4.Identity));
        // The three cases are: the player hits, the player is hit, and neither has a part in it.
        var blows = new[] { (From: game.Hero, To: rival), (From: rival, To: game.Hero), (From: rival, To: rival) };
        foreach (var (from, to) in blows)
            game.World.Create(
                new ImpactEffectCreateRequest
                {
                    Target = to,
                    AssociatedWithEntity = from,
                    EffectPresetId = Hash128.Of("Punch"),
                    Start = game.Now,
                }
            );

        game.Until(() => Playing(game, "toys/bonk").Count == blows.Length);

        // In sorted order, (0, 0) is the player's own blow, (0, 1) the one between others and (1,
        // 0) the one that hits the player. Sorting is needed as the query promises no order.
        Assert.Equal(
            [(0, 0), (0, 1), (1, 0)],
            Playing(game, "toys/bonk")
                .Select(blow => (blow.GetParameter("on_me"), blow.GetParameter("among_others")))
                .Order()
        );
    }

    [Fact]
    public void The_players_coins_climb_while_they_come_in_a_row()
    {
        using var game = new ShownMatch("training");
        game.UntilPlay();
        Load(game, "Coin");
        var rival = game.World.Create(new CharacterTag());
        var steps = new List<float>();
        // The number is the frames that pass after a coin. The player's first coin is 1, the
        // rival's is 0 and doesn't break the row, and the player's next is 2. After 200 frames the
        // row is over, so the last is 1 again.
        foreach (var (collector, pause) in new[] { (game.Hero, 10), (rival, 10), (game.Hero, 200), (game.Hero, 10) })
        {
            game.World.Create(
                new ImpactEffectCreateRequest
                {
                    AssociatedWithEntity = collector,
                    EffectPresetId = Hash128.Of("Coin"),
                    Start = game.Now,
                }
            );
            game.Until(() => Playing(game, "match/coin").Count > 0);
            var coin = Playing(game, "match/coin")[0];
            steps.Add(coin.GetParameter("in_a_row"));
            // Stopped at once, as a coin that still sounds would be found in the next round
            // instead of the new one.
            coin.Stop(allowFadeOut: false);
            game.Run(pause);
        }

        Assert.Equal([1, 0, 2, 1], steps);
    }

    [Fact]
    public void A_shot_of_the_players_own_is_heard_to_hit_however_far_away()
    {
        using var game = new ShownMatch("training");
        game.UntilPlay();
        // Music would raise the level and could hide the hit.
        game.Sound[SoundGroup.Music] = 0;
        var samples = new float[2 * Synthesizer.Rate / 5];
        // Clears what is sounding, runs one frame and returns the highest sample of what that
        // frame started. It is called once before the hit as a measure of silence and once after
        // it.
        float Loudest()
        {
            game.Sound.StopAll();
            game.Sound.Advance(1);
            game.Run(1);
            game.Sound.Mix(samples);
            return samples.Max();
        }
        var silence = Loudest();

        // The victim gets no place in the world at all, so the sound can't depend on how near it
        // is.
        var victim = game.World.Create(new CharacterTag());
        game.World.Add(victim, new HitmarkHolder { Character = game.Hero, HitTick = game.Now });
        game.World.Add(victim, new HitReactionComponent { ActualSource = game.Hero, ItemType = CorkGun });

        Assert.True(Loudest() > silence + 0.1f);
    }

    [Fact]
    public void No_two_heroes_have_the_same_voice()
    {
        var content = ShownMatch.Content;
        var voices = new CharactersSkinTypeSingletonStorage(content.Content, content.Enums, content.Skins);
        var mixer = new SoundMixer();
        mixer.LoadBank("voice", File.ReadAllBytes(content.Content.PathOf("sounds/voice.json")));
        var heard = new List<float[]>();
        // Several bodies can lead to the same skin, so the IDs are made distinct. Otherwise a
        // voice would be compared with itself.
        foreach (var hero in content.Skins.Bodies.Select(body => content.Skins.Find(body.Name).Id).Distinct())
        {
            var recipe = mixer.Find("voice/laugh")!.Recipe;
            recipe.Vary = 0;
            var laugh = mixer.Create("voice/laugh")!;
            voices.Apply(laugh, hero);
            laugh.Start();
            // A new array for each hero, as the recordings are kept for comparison.
            var samples = new float[8000];
            mixer.Mix(samples);
            // Without this, the laugh would run on into the next hero's recording and make it
            // differ for the wrong reason.
            laugh.Stop(allowFadeOut: false);

            // Rules out an empty recording, which would differ from the others without being a
            // voice.
            Assert.True(samples.Max() > 0.01f);
            Assert.DoesNotContain(heard, other => other.SequenceEqual(samples));
            heard.Add(samples);
        }
    }

    [Fact]
    public void A_looped_taunt_sounds_once_a_round_however_the_server_corrects_it()
    {
        using var game = new ShownMatch("training");
        game.UntilPlay();
        var world = game.World;
        // The dancer is an entity of its own that borrows the hero's skin. Its taunt starts now,
        // and the sound is due some way into the round: not within 10 frames, but within the 30
        // after them.
        var dancer = world.Create(new CharacterTauntData { StartTick = game.Now, TauntID = 1 });
        world.Add(dancer, world.Get<Skin>(game.Hero));

        game.Run(10);
        Assert.Empty(Playing(game, "voice/dance"));
        game.Until(() => Playing(game, "voice/dance").Count == 1, 30);
        var dance = Playing(game, "voice/dance")[0];
        dance.Stop(allowFadeOut: false);
        ref var start = ref world.Get<CharacterTauntData>(dancer).StartTick;
        // Moves the start by 3 ticks, as a correction from the server would. The sound of this
        // round has been heard and must not come again in the next 30 frames.
        start = start.Add(3);
        game.Run(30);
        Assert.Equal(PlaybackState.Stopped, dance.State);

        // With the start 24 ticks back, the sound is due again shortly, and the same event
        // instance has to play.
        world.Get<CharacterTauntData>(dancer).StartTick = game.Now.Add(-24);
        game.Until(() => dance.State == PlaybackState.Playing, 5);
        world.Destroy(dancer);
        // A destroyed entity may stay until its sounds are cleaned up, so the test waits for both
        // the silence and the end of the entity.
        game.Until(() => dance.State == PlaybackState.Stopped && !world.Exists(dancer), 30);
    }

    [Fact]
    public void What_a_hero_had_yet_to_say_is_not_heard_when_they_are_gone()
    {
        using var game = new ShownMatch("training");
        game.UntilPlay();
        var dancer = game.World.Create(new CharacterTauntData { StartTick = game.Now, TauntID = 1 });
        game.World.Add(dancer, game.World.Get<Skin>(game.Hero));
        game.Run(5);
        // Shows that the sounds were prepared but not yet heard. Without this, the silence below
        // would prove nothing.
        Assert.True(game.World.Has<TauntSoundsGroup>(dancer));

        game.World.Destroy(dancer);
        // Looks after each frame, since a short sound could be over by the last one.
        for (var frame = 0; frame < 5; frame++)
        {
            game.Run(1);
            Assert.Empty(Playing(game, "voice/dance"));
        }
    }

    [Fact]
    public void A_sound_goes_along_with_what_rides_on_something_else()
    {
        using var game = new ShownMatch("training");
        game.UntilPlay();
        var world = game.World;
        var cart = world.Create(LocalTransform.At(new Vector3(0, 50, 0)));
        // The rider's own transform is relative to the cart: (0, 1, 0) on (0, 50, 0) makes (0, 51,
        // 0). A sound placed by the local position would end up at a height of 1.
        var rider = world.Create(LocalTransform.At(Vector3.UnitY));
        world.Add(rider, new Parent(cart));
        var sound = world.Singleton<SoundServiceSingletonStorage>().Service.GetSoundByName("match/checkpoint")!;
        using var commands = world.NewCommands();
        // This only records the command. The sound is made at the playback, and the frames after
        // it move it to its place.
        commands.MakeSound(rider, 0, 0, sound, Entity.Null, pawnEffectsAsChild: true);
        commands.Playback();

        game.Run(2);

        Assert.Equal(new Vector3(0, 51, 0), Assert.Single(Playing(game, "match/checkpoint")).Position);
    }

    [Fact]
    public void Every_sound_that_a_level_or_an_effect_names_is_there()
    {
        var folder = ShownMatch.Folder;
        var mixer = new SoundMixer();
        mixer.Load(folder);
        // Searches the files as plain text for quoted names that begin with music/, ambience/ or
        // voice/, wherever they stand in the JSON. The group leaves out the quotes, so
        // "voice/dance" gives the path voice/dance.
        var named = folder
            .AllNames.Where(file => file.StartsWith("levels/") || file.StartsWith("pieces/") || file == "taunts.json")
            .SelectMany(file =>
                System.Text.RegularExpressions.Regex.Matches(
                    folder.ReadText(file),
                    "\"((?:music|ambience|voice)/[^\"]+)\""
                )
            )
            .Select(match => match.Groups[1].Value);

        // The path is also the message, so a failure names the sound that is missing.
        Assert.All(
            named.Concat(ShownMatch.Content.Items.Effects.Sounds).Distinct(),
            path => Assert.True(mixer.Find(path) != null, path)
        );
    }
}
