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
    static readonly RandomInterval[] Avatars = [new(1, 49)],
        Backgrounds = [new(1, 1), new(3, 8)],
        Frames = [new(1, 7)];

    readonly Dictionary<int, int> _wearersBySkin = [];
    XorShift _random;
    int _nextBotId = -1000;

    protected override void OnCreate()
    {
        Require<PlayerTemplateHolder>();
        Require<BotSpawnRequest>();
        World.Create<BotsEnabled>(default);
        _random = new XorShift(World.NewSeed());
    }

    protected override void OnUpdate()
    {
        if (!World.HasSingleton<BotsEnabled>())
        {
            Query<BotSpawnRequest>().DestroyAll();
            return;
        }
        var skins = World.TrySingleton(out CharacterSkinReferenceMapBlob map) ? map.Blob : [];
        var template = World.Singleton<PlayerTemplateHolder>().PlayerTemplate;
        CountSkins();
        using var commands = World.NewCommands();
        foreach (var row in Query<BotSpawnRequest>())
        {
            ref readonly var request = ref row.Get<BotSpawnRequest>();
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
            FillWheel(bot, commands);
            Log.Info($"[Bot] spawn bot #{create.PlayerId}");
        }
        commands.Playback();
    }

    /// <summary>Fills the bot's wheel with taunts in their order; if there are too few, they repeat.</summary>
    void FillWheel(Entity bot, CommandBuffer commands)
    {
        for (var i = 0; TauntCount > 0 && i < WheelSlot.MaxSlots; i++)
            commands.Append(bot, new WheelSlot { CustomizationType = PlayerSetup.TauntSlots, Id = i % TauntCount });
    }

    int TauntCount => World.TrySingleton(out TauntClipsData clips) ? clips.Taunts.Taunts.Length : 0;

    void CountSkins()
    {
        _wearersBySkin.Clear();
        foreach (var row in World.Query<PlayerTag, Skin>())
            AddWearer(row.Get<Skin>());
        foreach (var row in World.Query<PlayerInfoSource, PlayerInfo>())
            AddWearer(row.Get<PlayerInfo>().Skin);
    }

    int AddWearer(in Skin skin) => _wearersBySkin[skin.Id] = _wearersBySkin.GetValueOrDefault(skin.Id) + 1;

    /// <summary>Picks one of the heroes that the fewest players wear, so that players can find themselves in a
    /// crowd.</summary>
    PlayerInfo RandomizePlayerInfo(Dictionary<int, CharacterSkinReference> skins)
    {
        var fewest = int.MaxValue;
        var count = 0;
        foreach (var id in skins.Keys)
        {
            var worn = _wearersBySkin.GetValueOrDefault(id);
            if (worn < fewest)
            {
                fewest = worn;
                count = 0;
            }
            if (worn == fewest)
                count++;
        }
        var index = _random.NextInt(count);
        foreach (var skin in skins.Values)
            if (_wearersBySkin.GetValueOrDefault(skin.SkinId) == fewest && index-- == 0)
            {
                var chosen = new Skin { Id = skin.SkinId, Grade = (byte)_random.NextInt(skin.SkinGradesCount) };
                chosen.MetaShader = CharacterSkinReference.ShaderFor(
                    chosen.Grade,
                    skin.SkinGradesCount,
                    skin.MetaShaderCount
                );
                AddWearer(chosen);
                return new PlayerInfo { Skin = chosen, SocialProfile = GenerateFakeSocialProfile() };
            }
        return new PlayerInfo { SocialProfile = GenerateFakeSocialProfile() };
    }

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
        if (count == 0)
        {
            path = matches = knockouts = kills = 2;
            style = 0;
        }
        else
        {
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
        profile.StylePoints = Math.Max(1, (int)style - _random.NextInt(3));
        return profile;
    }

    /// <summary>Returns a random number from half of `whole` up to, but not including, all of it.</summary>
    int NextShare(long whole) => _random.NextInt((int)(whole / 2), (int)whole);
}
