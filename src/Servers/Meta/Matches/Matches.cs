using System.IO.Compression;
using Pexa.Server.Dto;

namespace Pexa.Servers;

/// <summary>What a host of matches may ask and tell the meta server. Any thread may call it.</summary>
public sealed class Matches
{
    const int RememberedMatches = 32;
    const string LogPage = "match-log";

    readonly MetaServer _server;
    readonly Queue<ReportedMatch> _recent = [];
    long _lastId;

    internal Matches(MetaServer server)
    {
        _server = server;
        server.Pages.Map(LogPage, ServeLog);
    }

    /// <summary>Changes of players that wait for room on the disk, oldest first.</summary>
    internal Queue<(long PlayerId, Action<MetaCall> Change)> Unsaved { get; } = [];

    /// <summary>Returns the name of the level that these players play next; null for an unknown queue. A single player
    /// who has never played gets the training level.</summary>
    public string? PickLevel(string queue, IEnumerable<long> playerIds)
    {
        lock (_server.Gate)
        {
            var games = playerIds.Select(id => Load(id).Player.BattleData.NumberOfGames);
            return _server.Rules.Find<string>(
                "pickLevel",
                new
                {
                    queue,
                    games,
                    time = _server.Clock.Now,
                    seed = Random.Shared.Next(),
                }
            );
        }
    }

    /// <summary>Returns what a match shows of a player: name, hero, style, profile, emoji wheel and toy
    /// skins.</summary>
    public Player LookOf(long playerId)
    {
        lock (_server.Gate)
        {
            var (player, notes) = Load(playerId);
            var hero = Heroes.Owned(player, player.Formations.ActiveHeroId);
            var customization = player.PlayerCustomization;
            return new Player
            {
                PlayerId = playerId,
                Info = new PlayerInfo
                {
                    PlayerName = player.DisplayName,
                    HeroId = hero.Id,
                    SkinId = hero.Customization.SkinId,
                    SkinColor = hero.Customization.SkinColor,
                    HairColor = hero.Customization.HairColor,
                    Shader = hero.Customization.ShaderId,
                    VictoryTaunt = customization.VictoryTaunt,
                    DefeatTaunt = customization.DefeatTaunt,
                },
                Social = new SocialProfile
                {
                    AvatarId = customization.AvatarId,
                    BackgroundId = customization.BackgroundId,
                    FrameId = customization.FrameId,
                    OrtellPath = Profiles.RoadmapLevel(_server.Rules, player),
                    StylePoints = player.PlayerProgress.StylePoints,
                    Victories = notes.Statistics.Victories,
                    Matches = notes.Statistics.Matches,
                    Kills = notes.Statistics.Kills,
                    Knockouts = notes.Statistics.Knockouts,
                },
                Wheel =
                {
                    customization.Wheel.Select(slot => new WheelValue
                    {
                        Position = slot.Position,
                        Type = (WheelType)slot.Type,
                        Id = slot.Id,
                    }),
                },
                Pickups =
                {
                    customization.Pickups.Select(slot => new Pickup { Pickup_ = slot.Pickup, Skin = slot.Skin }),
                },
            };
        }
    }

    /// <summary>Registers a match that begins. Only the players who are named here are paid for it, so the ids of bots
    /// don't matter.</summary>
    public ReportedMatch Open(string queue, string level, IEnumerable<long> playerIds)
    {
        lock (_server.Gate)
        {
            var heroes = playerIds.ToDictionary(id => id, id => Load(id).Player.Formations.ActiveHeroId);
            var match = new ReportedMatch(_server, ++_lastId, queue, level, heroes);
            _recent.Enqueue(match);
            if (_recent.Count > RememberedMatches)
                _recent.Dequeue();
            return match;
        }
    }

    /// <summary>Returns the address at which testers can download the reports of a recent match; null for any other
    /// match.</summary>
    internal string? LogLinkOf(long matchId) =>
        _recent.Any(match => match.Id == matchId) ? $"{_server.Pages.Url}/{LogPage}/{matchId}" : null;

    StoredPlayer Load(long playerId) =>
        _server.Players.Load(playerId) ?? throw new MetaError(quibDTO.RequestErrorCode.PlayerNotFound);

    PageAnswer ServeLog(PageRequest request)
    {
        lock (_server.Gate)
        {
            if (!_server.IsTester || _recent.FirstOrDefault(match => $"{match.Id}" == request.Rest) is not { } match)
                return PageAnswer.NotFound;
            using var bytes = new MemoryStream();
            using (var zip = new ZipArchive(bytes, ZipArchiveMode.Create))
            using (var file = new StreamWriter(zip.CreateEntry($"match-{match.Id}.log").Open()))
                file.Write(match.Journal);
            return new PageAnswer(bytes.ToArray(), "application/zip");
        }
    }
}
