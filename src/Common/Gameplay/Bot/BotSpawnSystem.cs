/*
 * Answers BotSpawnRequest entities with CreatePlayer commands, ahead of PlayerCreationSystem.
 * OnUpdate walks the requests and records its changes in a command buffer, played back once after
 * the loop. A request that replaces a player keeps the given id and gets no generated info. Any
 * other request takes the next negative id and a PlayerInfo whose skin and social profile are
 * drawn with _random. While the BotsEnabled singleton is missing, requests are destroyed
 * unanswered.
 */
using Engine.Hosting;
using Pexa.Utils.Random;

namespace Pexa.Common.Gameplay.Bot;

/// <summary>Creates players for the requested bots. A new bot looks like any other player of the room; its statistics
/// are near the average of the others.</summary>
[RunsIn(WorldKind.Local | WorldKind.Server)]
[InGroup<SimulationGroup>]
[Before<PredictedGroup>, Before<PlayerCreationSystem>]
public sealed class BotSpawnSystem : SystemBase
{
    /// <summary>
    /// The two background intervals leave out number 2.
    /// </summary>
    static readonly RandomInterval[] Avatars = [new(1, 49)],
        Backgrounds = [new(1, 1), new(3, 8)],
        Frames = [new(1, 7)];

    XorShift _random;
    /// <summary>
    /// Counts down with each new bot, so the ids run -1000, -1001, -1002 and are not reused while
    /// this system lives.
    /// </summary>
    int _nextBotId = -1000;

    protected override void OnCreate()
    {
        Require<PlayerTemplateHolder>();
        Require<BotSpawnRequest>();
        // Bots are on from the start. OnUpdate checks for this singleton, so destroying it turns
        // spawning off.
        World.Create<BotsEnabled>(default);
        _random = new XorShift(World.NewSeed());
    }

    protected override void OnUpdate()
    {
        if (!World.HasSingleton<BotsEnabled>())
        {
            // Pending requests must go, or they would all spawn bots as soon as BotsEnabled came
            // back.
            Query<BotSpawnRequest>().DestroyAll();
            return;
        }
        var skins = World.TrySingleton(out CharacterSkinReferenceMapBlob map) ? map.Blob : [];
        var template = World.Singleton<PlayerTemplateHolder>().PlayerTemplate;
        using var commands = World.NewCommands();
        foreach (var row in Query<BotSpawnRequest>())
        {
            ref readonly var request = ref row.Get<BotSpawnRequest>();
            // Recorded, not done at once, so the set of requests stays unchanged during the loop,
            // and each request is answered once.
            commands.Destroy(row.Entity);
            var create = new CreatePlayer
            {
                PlayerTemplate = template,
                PlayerId = request.PlayerId,
                ReadyToPlay = request.ReadyToPlay,
            };
            if (!request.ReplacePlayer)
                create.PlayerId = _nextBotId--;
            var bot = commands.Create(create);
            commands.Add<BotPrototype>(bot);
            if (request.ReplacePlayer)
                continue;
            commands.Add(bot, RandomizePlayerInfo(skins));
            Log.Info($"[Bot] spawn bot #{create.PlayerId}");
        }
        commands.Playback();
    }

    int TauntCount => World.TrySingleton(out TauntClipsData clips) ? clips.Taunts.Taunts.Length : 0;

    /// <summary>Draws one of all heroes, and one of its grades.</summary>
    PlayerInfo RandomizePlayerInfo(Dictionary<int, CharacterSkinReference> skins)
    {
        var info = new PlayerInfo();
        if (skins.Count > 0)
        {
            var skin = skins.Values.ElementAt(_random.NextInt(skins.Count));
            info.Skin = new Skin { Id = skin.SkinId, Grade = (byte)_random.NextInt(skin.SkinGradesCount) };
        }
        info.SocialProfile = GenerateFakeSocialProfile();
        return info;
    }

    /// <summary>
    /// Averages the profiles found in the world and draws around them. Bots spawned in the same
    /// update share these averages, because their creation is played back only after the loop.
    /// </summary>
    SocialProfile GenerateFakeSocialProfile()
    {
        var path = 0L;
        var matches = 0L;
        var knockouts = 0L;
        var kills = 0L;
        var style = 0L;
        var count = 0;
        foreach (var row in Query<SocialProfile>())
        {
            ref readonly var known = ref row.Get<SocialProfile>();
            path = path + known.OrtellPath;
            matches = matches + known.Matches;
            knockouts = knockouts + known.Knockouts;
            kills = kills + known.Kills;
            style = style + known.StylePoints;
            count++;
        }
        // Without profiles there is nothing to divide by. A whole of 2 makes NextShare draw from 1
        // up to but not including 2, so each of the four numbers becomes 1.
        if (count == 0)
        {
            path = matches = knockouts = kills = 2;
            style = 0;
        }
        else
        {
            // The additions also keep the range of NextShare from being empty when the averages
            // are 0. An average of 40 matches gives 50, so the bot gets 25 to 49; an average of 0
            // gives 5 to 9.
            path = path / count + 67;
            matches = matches / count + 10;
            knockouts = knockouts / count + 32;
            kills = kills / count + 54;
            style = style / count;
        }

        // The generator is passed by value, so drawing the pictures doesn't advance it.
        var profile = new SocialProfile
        {
            AvatarId = RandomIntervalUtils.GetRandomFromIntervals(_random, Avatars),
            BackgroundId = RandomIntervalUtils.GetRandomFromIntervals(_random, Backgrounds),
            FrameId = RandomIntervalUtils.GetRandomFromIntervals(_random, Frames),
        };
        profile.Kills = NextShare(kills);
        profile.Knockouts = NextShare(knockouts);
        profile.Matches = NextShare(matches);
        profile.OrtellPath = NextShare(path);
        profile.DefeatTaunt = _random.NextInt(TauntCount);
        profile.VictoryTaunt = _random.NextInt(TauntCount);
        // Stays at most 2 below the average, and at least 1: an average of 10 gives 8 to 10, an
        // average of 0 gives 1.
        profile.StylePoints = Math.Max(1, (int)style - _random.NextInt(3));
        return profile;
    }

    /// <summary>Returns a random number from half of `whole` up to, but not including, all of it.</summary>
    int NextShare(long whole) => _random.NextInt((int)(whole / 2), (int)whole);
}
