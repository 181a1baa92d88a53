using Google.Protobuf;
using pexaDTO;

namespace Pexa.Servers.Handlers;

/// <summary>Whoever asks again because the answer got lost gets the same player.</summary>
sealed class CreatePlayer : MetaHandler<CreatePlayerRequest>
{
    const int Coins = 1,
        Rubies = 2,
        FirstHero = 1;

    protected override IMessage Handle(MetaCall call, CreatePlayerRequest request)
    {
        if (call.Session.PlayerId == null)
            Create(call, request.DisplayName);
        return GetPlayer.Extended(call);
    }

    static void Create(MetaCall call, string name)
    {
        var player = new Player
        {
            DisplayName = name,
            CreatedDate = ServerClock.Now,
            Currencies =
            {
                new Currency { Type = Coins, Amount = 1000 },
                new Currency { Type = Rubies, Amount = 50 },
            },
            Heroes =
            {
                new Hero
                {
                    Id = FirstHero,
                    Level = 1,
                    Customization = new HeroCustomization(),
                },
            },
            Formations = new Formations { ActiveHeroId = FirstHero },
            PlayerProgress = new PlayerProgress { Story = new RoadmapEntry() },
            PlayerCustomization = new PlayerCustomization { VictoryTaunt = -1, DefeatTaunt = -1 },
            BattleData = new BattleData(),
            Counters = new PlayerCounters { NicknameChangeCounter = 0 },
            PendingOrders = new quibDTO.PendingOrders(),
            Settings = new quibDTO.PlayerSettings(),
            Shop = new Shop(),
        };
        call.Players.Create(call.Session.Login!, player);
        call.Session.PlayerId = player.PlayerId;
        call.Player = player;
    }
}
