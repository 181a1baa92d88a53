using pexaDTO;

namespace Pexa.Servers;

static class NewPlayers
{
    sealed record WheelSlot(int Position, CustomizationWheelType Type, int Id);

    sealed record Start(
        int Hero,
        Loot Loot,
        Wardrobe.Item[] Items,
        int Avatar,
        int Frame,
        int Background,
        WheelSlot[] Wheel,
        int[] StoryQuests,
        string CountryCode,
        int LogLevel
    );

    public static void CheckName(MetaCall call, string name) =>
        MetaError.Unless(call.Rules.Call<bool>("isNameAllowed", name), RequestErrorCode.InvalidDisplayName);

    /// <summary>Creates a player for the session's login. Every section of the message is filled, because the client
    /// reads numbers in a missing section as -1.</summary>
    public static void Create(MetaCall call, string name)
    {
        CheckName(call, name);
        var start = call.Rules.Call<Start>("newPlayer");
        var player = new Player
        {
            PlayerId = call.Players.NewPlayerId(),
            DisplayName = name,
            CreatedDate = Stamp.At(call.Now),
            CountryCode = start.CountryCode,
            Formations = new() { ActiveHeroId = start.Hero },
            PlayerCustomization = LookOf(start),
            PlayerProgress = new()
            {
                Story = new()
                {
                    Level = call.Rules.Call<int>("getCurrentStoryChapter", 0),
                    Seed = Random.Shared.Next(),
                },
            },
            OrtellPathRewardHistory = new() { Seed = Random.Shared.Next() },
            QuestData = new() { Seed = Random.Shared.Next(), Quests = { start.StoryQuests.Select(StoryQuest) } },
            PlayerAds = new() { Seed = Random.Shared.Next() },
            Shop = new() { Promos = new() },
            Purchases = new() { Subscriptions = new() },
            Counters = new() { NicknameChangeCounter = 0 },
            LogData = new() { AnalyticsLogLevel = start.LogLevel },
            FandraPassSeason = new(),
            GachaData = new(),
            BattleData = new(),
            PendingOrders = new(),
            FreeOffers = new(),
            Settings = new(),
            BanRecords = new(),
            AppsFlyer = new(),
        };
        call.Stored = new StoredPlayer(player, new PlayerNotes { GachaSeed = Random.Shared.Next() });
        foreach (var item in start.Items)
            Wardrobe.Add(player, item.Kind, item.Id);
        Orders.AddLoot(call, start.Loot);
        Days.Start(call);

        call.Session.LinkAccountsTo(player.PlayerId);
        call.Server.AfterSave(() => call.Session.Become(player.PlayerId));
    }

    public static void SkipTutorial(MetaCall call)
    {
        foreach (var (key, value) in call.Rules.Call<Dictionary<string, string>>("tutorialDone"))
            call.Player.Vars[key] = value;
        var battles = call.Player.BattleData;
        battles.NumberOfGames = Math.Max(battles.NumberOfGames, call.Rules.Call<int>("getNumberOfTutorialGames"));
    }

    public static void ApplyPreset(MetaCall call, int preset)
    {
        Orders.AddLoot(
            call,
            call.Rules.Find<Loot>("presetLoot", preset)
                ?? throw new MetaError(Kestro.Networking.Proto.RequestErrorCode.InvalidRequest)
        );
        SkipTutorial(call);
    }

    static Quest StoryQuest(int id) =>
        new()
        {
            Id = id,
            Type = Quest.Types.QuestType.StoryQuest,
            Active = true,
        };

    static PlayerCustomization LookOf(Start start) =>
        new()
        {
            AvatarId = start.Avatar,
            FrameId = start.Frame,
            BackgroundId = start.Background,
            VictoryTaunt = Wardrobe.NoTaunt,
            DefeatTaunt = Wardrobe.NoTaunt,
            Wheel =
            {
                start.Wheel.Select(slot => new CustomizationWheelValue
                {
                    Position = slot.Position,
                    Type = slot.Type,
                    Id = slot.Id,
                }),
            },
        };
}
