using System.Text.RegularExpressions;
using Engine.Content;
using JsTools;
using Kestro.Json;
using Newtonsoft.Json.Linq;
using Pexa.Platform.Js;
using Pexa.Platform.Js.Converters;
using Pexa.Platform.Js.Utils;
using static Pexa.Platform.Js.Converters.CommonJsConverters;

namespace Pexa.Meta.Tests;

/// <summary>Tests the shipped rule scripts on the game's own engine, with the converters and the content that they must
/// fit.</summary>
public sealed class RuleScriptTests : IDisposable
{
    /// <summary>Progress of a player with Pip at the top level, Gulp at the first, 4 of Dill's 10 shards, and emoji
    /// 4.</summary>
    const string Progress = """
        {Heroes:{1:{Level:3},2:{Level:1}},Shards:{3:4},Currencies:{},Customizations:{5:[1,4,-1]},
         Points:{0:70,1:0,2:3200},NumberOfGames:3,HasPremiumFP:true}
        """;

    static readonly ContentFolder Content = ContentFolder.Find();

    readonly JSExecutor _rules = new(
        new JsExecutorFactory(EnumDictionaryKeyContractResolver.Instance).CreateNewJsExecutor(null, 31, 31, 31),
        new Scripts(),
        "main.js"
    );
    readonly List<JToken> _answers = [];

    public RuleScriptTests() => _rules.ExecuteScripts();

    public void Dispose() => _rules.Dispose();

    [Fact]
    public void Every_model_converts_and_names_only_texts_that_exist()
    {
        var to = new JsConverters();
        AskCatalogue(to);
        AskShop(to);
        AskTracks(to);
        AskLobby(to);

        var texts = Content
            .Names("texts/en", "*.json")
            .SelectMany(file => Read($"texts/en/{Path.GetFileName(file)}").Properties())
            .Select(text => text.Name);
        var products = Raw("getInAppSettings").SelectTokens("$..ProductID").Values<string>();
        var aliases = _answers
            .SelectMany(answer => new JArray(answer).Descendants())
            .Where(value => value.Type == JTokenType.String)
            .Select(value => (string)value!)
            .Where(text => Regex.IsMatch(text, @"^[a-z]+_[\w-]+$"));
        Assert.Empty(aliases.Except(products).Except(texts));
    }

    [Fact]
    public void The_ids_are_those_of_the_content()
    {
        var heroes = Content
            .Names("heroes", "*.json")
            .Select(file => Read($"heroes/{Path.GetFileName(file)}"))
            .ToArray();
        Assert.Equal(heroes.Select(hero => (int)hero["Id"]!).Order(), Ids("allHeroes"));
        Assert.All(heroes, hero => Assert.Equal((int)Raw("getPrestigeMaxLvl"), hero["Shaders"]!.Count()));
        Assert.Equal(Read("palette.json")["Colors"]!.Count(), Raw("getHeroColors")["skinColors"]!.Values<int>().Max());
        Assert.Equal(Enumerable.Range(0, Read("taunts.json")["Taunts"]!.Count()), Ids("getAllTaunts"));
        foreach (var toy in Raw("getAllPickupSkins").Children<JProperty>())
        {
            var recipe = Read($"items/{toy.Name["toy_".Length..]}.json");
            var skins = recipe["Skins"]!.Children<JProperty>().Select(skin => int.Parse(skin.Name));
            Assert.Equal([10 * (int)recipe["Number"]!, .. skins], toy.Value.Values<int>());
        }
        Assert.All(
            Value("Matches")["maps"]!.Children<JProperty>(),
            map => Assert.True(Content.Exists($"levels/{map.Name}.json"))
        );

        // The conversion drops what it does not know, so a mistyped item would be a reward of nothing.
        var items = Raw("allItems").Select(item => $"{item["kind"]}/{item["id"]}").ToHashSet();
        AskShop(new JsConverters());
        AskTracks(new JsConverters());
        var given = _answers
            .SelectMany(answer => answer.SelectTokens("$..Customizations"))
            .SelectMany(kinds => kinds.Children<JProperty>());
        Assert.Subset(items, given.SelectMany(kind => kind.Value.Select(id => $"{kind.Name}/{id}")).ToHashSet());
    }

    [Theory]
    [InlineData("{Cards:{2:5}}", "{Cards:{2:5}}")]
    [InlineData("{Shards:{2:5}}", "{Cards:{2:5}}")]
    [InlineData("{Cards:{1:3},Currencies:{1:10}}", "{Currencies:{1:25}}")]
    [InlineData("{Shards:{3:4},Cards:{3:5}}", "{Shards:{3:6},Cards:{3:3}}")]
    [InlineData("{Customizations:{5:[4,8,8],3:[10]}}", "{Currencies:{4:8},Customizations:{5:[8]}}")]
    public void Loot_becomes_what_the_player_can_use(string loot, string expected)
    {
        var converted = Raw("getConversionLoot", $"{{loot:{loot},playerProgress:{Progress}}}")["loot"]!;
        Assert.True(JToken.DeepEquals(JToken.Parse(expected), converted), $"{converted}");
    }

    [Fact]
    public void The_odds_that_are_shown_are_the_odds_that_are_rolled()
    {
        var shown = Raw("getGachaBannerDetailsDrop", "{gachaBannerId:2}");
        var rolls = new List<JToken>();
        var seed = 1;
        for (var i = 0; i < 2000; i++)
        {
            var roll = Raw("rollGacha", $"{{bannerId:2,rolled:0,count:1,seed:{seed}}}");
            rolls.Add(roll["loot"]!);
            seed = (int)roll["seed"]!;
        }
        foreach (var group in shown)
        {
            var prizes = group.SelectTokens("items[*].reward.loot").ToHashSet(JToken.EqualityComparer);
            var percent = int.Parse(((string)group["header"]!["chance"]!).TrimEnd('%'));
            Assert.InRange(100.0 * rolls.Count(prizes.Contains) / rolls.Count, percent - 2.5, percent + 2.5);
        }
    }

    void AskCatalogue(JsConverters to)
    {
        Ask("getHeroesMinInfo", to.Heroes);
        Ask("getHeroSkinVariant", to.SkinConverter, "{HeroId:1,Level:2}");
        Ask("getHeroColors", to.HeroColorsConverter, 1);
        Ask("getHeroLevelUpSettings", to.HeroLevelUpSettings, "{HeroId:1,Level:2}");
        Ask("getHeroLevelUpReward", to.Loot, "{HeroId:1,Level:2}");
        Ask("isPrestigeLevelUnlocked", to.PrestigeLevelBlockerConverter, $"{{level:2,playerProgress:{Progress}}}");
        Ask("getPrestigeLevelUpReward", to.PrestigeLevelRewardConverter, "{level:0,heroId:1}");
        Ask(
            "getPrestigeLockTooltip",
            to.LabelWithPlaceholderConverter,
            "{level:1,numberOfHeroesAlready:1,numberOfHeroesNeeded:3}"
        );
        Ask("getPrestigeLvlUpCost", to.CurrencyArray, 1);
        Ask("grabTokenForPoints", to.Loot);
        Ask("getAllPickupSkins", to.AllPickupsConverter, "true");
        foreach (var item in Raw("allItems"))
        {
            var id = (int)item["id"]!;
            switch ((pexaDTO.CustomizationType)(int)item["kind"]!)
            {
                case pexaDTO.CustomizationType.PickupSkin:
                    Ask("getPickupSkinById", to.PickupConverter, id);
                    break;
                case pexaDTO.CustomizationType.Taunt:
                    Ask("getTauntById", to.TauntConverter, id);
                    break;
                case pexaDTO.CustomizationType.Emoji:
                    Ask("getEmojiById", to.EmojiConverter, id);
                    break;
                default:
                    Ask("getProfileCustomizationInfo", to.ProfileCustomization, $"{{Type:{item["kind"]},ID:{id}}}");
                    Ask(
                        "getProfilePreviewArray",
                        to.ProfileCustomizationPreviewArray,
                        $"{{Type:{item["kind"]},IDs:[{id}]}}"
                    );
                    break;
            }
        }
        foreach (var currency in Enumerable.Range(1, 8))
            Ask("getCurrencySettings", to.CurrencySettingsConverter, currency);
        Ask("getRewardsIcons", to.RewardsIconsConverter);
        Ask(
            "getConversionLoot",
            to.JsLootConverter,
            $"{{loot:{{Cards:{{1:3}},Shards:{{2:1}}}},playerProgress:{Progress}}}"
        );
    }

    void AskShop(JsConverters to)
    {
        foreach (var section in Ask("getShopTabsOrder", to.ShopSectionsConverter))
        {
            Ask("generateShopForPlayer", to.Shop, $"{{shopType:{(int)section},seed:1,playerProgress:{Progress}}}");
            Ask("getShopVisualSettings", to.ShopVisualConverter, (int)section);
        }
        Ask(
            "generatePromoOfferMany",
            to.GeneratePromoOfferResultManyConverter,
            "{promoOfferSettings:{offerId:[9001,9002,9003,9004,10001]}}"
        );
        Ask("getShopSchedule", to.Schedule);
        Ask("getShopRefreshPrice", to.CurrencyMapConverter, 0);
        Ask("additionalCurrencyPurchase", to.AdditionalCurrencyInGame, "{NeededCurrency:{1:15}}");
        foreach (var offer in Ids("getAllFreeOfferTypes"))
            Ask("getFreeOfferByType", to.FreeOfferModelConverter, offer);
        Ask("getInAppSettings", to.ListOfInApps);
        Ask("getUmoneyPriceForInApp", to.InAppPriceInfoConverter, 1);
        Ask("getSteamOfferInfo", to.SteamOfferInfoConverter, "{offerId:1}");
        foreach (var place in Enumerable.Range(1, 8))
        {
            Ask("getAdPlacementInfo", to.AdPlacementInfoConverter, $"{{AdPlace:{place}}}");
            Ask(
                "generateAdLoot",
                to.GenerateAdvertisingLootResultConverter,
                $"{{AdPlace:{place},Seed:-5,ClaimCounter:3}}"
            );
        }
        foreach (var banner in (int[])[1, 2, 1000, 1001, 1002, 1003])
        {
            Ask("getGachaBannerSettings", to.GachaModelConverter, $"{{gachaBannerId:{banner}}}");
            Ask("getGachaBannerVisualSettings", to.GachaBannerVisualSettings, banner);
            Ask("getGachaBannerSliderVisualSettings", to.GachaSliderVisualSettings, banner);
            Ask("getGachaBannerDetailsVisualSettings", to.GachaDetailsVisualSettings, banner);
            Ask(
                "getGachaBannerDetailsDrop",
                to.GachaDetailsDropItemArray,
                $"{{gachaBannerId:{banner},playerProgress:{Progress}}}"
            );
            Ask(
                "getGachaBannerProgressRolls",
                to.GachaGuaranteedDropProgressConverter,
                $"{{id:{banner},totalRolls:3}}"
            );
            Ask("getActivityBannerInfo", to.ActivityBannerItemCollectionConverter, $"{{currentGachas:[{banner}]}}");
        }
    }

    void AskTracks(JsConverters to)
    {
        foreach (var season in Enumerable.Range(1, 5))
        {
            var levels = $"{{id:{season},startLevel:0,endLevel:30,seed:1,playerProgress:{Progress}}}";
            Ask("getFandraPassRewardsForLvlRange", to.FandraPassRewardsConvertor, levels);
            Ask("getFandraPassRewardsForBuyingLevels", to.RewardsForBuyingLevelsConverter, levels);
            Ask("getFandraPassValuableRewards", to.RewardsConvertor, season);
            Ask("getFandraPassVisualInfo", to.FandraPassVisualConverter, season);
        }
        Ask("getFandraPassLvlUpCost", IntIntDictionary, 1);
        Ask("getFandraPassLevelsCost", to.CurrencyMapConverter, 2);
        Ask("getFandraPassInfiniteRewardSettings", to.FandraPassInfiniteRewardSettingsConverter);
        Ask(
            "getFandraPassInfiniteReward",
            to.GetFandraPassInfiniteRewardResultConverter,
            $"{{rewardsClaimed:0,seed:1,playerProgress:{Progress}}}"
        );

        Ask("getOrtellPathRewardsForLvlRange", to.RewardsConvertor, "{startLevel:0,endLevel:99}");
        Ask("getOrtellPathCombinedRewards", to.CombinedRewardResult, "{levels:[1,2,3],seed:1}");
        Ask("getOrtellPathMilestonesVisual", to.RoadmapMilestonesVisualConverter);
        foreach (var points in Ask("getOrtellPathLvlUpCost", IntIntDictionary).Values)
            Ask("getOrtellPathRankInfo", to.RoadmapRankInfoJsConverter, points);

        foreach (var chapter in Ask("getStoryLvlUpCost", IntIntDictionary).Keys)
        {
            Ask("getStoryChapterQuests", to.QuestInstanceInfoArrayConverter, chapter);
            Ask("getStoryChapterReward", to.CombinedRewardResult, $"{{levels:[{chapter}],seed:1}}");
            Ask("getStoryChapterVisualReward", to.StoryRewardsDictionaryConverter, chapter);
            Ask("getStoryChapterVisualSettings", to.ChapterVisualSettingsConverter, chapter);
        }
        Ask("getDialogInfo", to.DialogInfoConverter, 1);
        Ask("getQuestVisualPreset", to.QuestVisualPresetConverter, 1);
        foreach (var quest in Ids("getAllQuestsId"))
        {
            Ask("getQuestById", to.QuestConverter, quest);
            Ask("getQuestImage", to.QuestImageConverter, quest);
            Ask("getQuestVisualReward", to.RewardConverter, $"{{questID:{quest},isPremium:false}}");
        }
    }

    void AskLobby(JsConverters to)
    {
        foreach (var queue in Value("Matches")["queues"]!.Children<JProperty>())
        foreach (var day in Enumerable.Range(0, 3))
        {
            var request =
                $"{{queueName:'{queue.Name}',serverTime:{day * TimeSpan.MillisecondsPerDay},tutorialStep:null}}";
            Assert.Equal(
                Ask("getQueueInfo", to.ArcadeQueueInfoConverter, request).MaxPlayers,
                Ask("getQueueInfo", to.MatchmakerQueueInfoConverter, request)!.MaxPlayers
            );
            Ask("getQueueOneTimeReward", to.Loot, $"'{queue.Name}'");
        }
        foreach (var map in Value("Matches")["maps"]!.Children<JProperty>().Select(map => map.Name).Append("nowhere"))
            Ask("getMapInfo", to.MapInfoConverter, $"'{map}'");
        Ask("getTips", to.TipAliasesArrayConverter, "{numberOfGames:12}");
        Ask("getJokeToolTips", StringArray);
        Ask("getPatchnotesPopupInfo", to.EventPopupInfoConverter);
        Ask("getCurrentEvent", to.SeasonalEventConverter, 1800000000000);
        Ask("isMetaTutorialAvailable", to.LevelUpHeroMetaTutorialConverter, Progress);
        Ask("getSocialNetworksSettings", to.SocialArrayConverter);
        Ask("getRateUsPopupSettings", to.RateUsSettingsConverter);
        Ask("getAccountDeletionSettings", to.AccountDeletionResultConverter);
        foreach (
            var (name, isFine) in new[]
            {
                ("A d_min", false),
                ("Bull Shit", false),
                ("Yoshito", true),
                ("Ignazio", true),
            }
        )
            Assert.Equal(isFine, Ask("censureWord", to.CensoredNickname, $"'{name}'").IsVerified);
        Assert.NotEmpty(_rules.GetValueByName("SymbolsRanges", to.UsernameRestrictionsConverter).Ranges!);
        Assert.NotEmpty(_rules.GetValueByName("LogLevelMap", to.LogLevels));
    }

    /// <summary>Runs a rule through its converter, and keeps the answer as JSON too.</summary>
    T Ask<T>(string function, IJsConverter<T> converter, object? argument = null)
    {
        _answers.Add(Raw(function, argument));
        var model = _rules.CallFunction(function, converter, [Literal(argument)]);
        Assert.True(model != null, function);
        return model;
    }

    JToken Raw(string function, object? argument = null) =>
        JToken.Parse(_rules.CallFunction(function, CommonJsConverters.String, [Literal(argument)])!);

    JToken Value(string name) => JToken.Parse(_rules.GetValueByName(name, CommonJsConverters.String)!);

    IEnumerable<int> Ids(string function) => Raw(function).Values<int>();

    static JToken Literal(object? argument) => JToken.Parse($"{argument ?? "null"}");

    static JObject Read(string name) => JObject.Parse(File.ReadAllText(Content.PathOf(name)));

    sealed class Scripts : IScriptProvider
    {
        public string GetScript(string scriptName) => File.ReadAllText(Content.PathOf($"config/scripts/{scriptName}"));

        public string GetScriptsAsSingleString(IEnumerable<string> scriptNames) =>
            string.Join('\n', scriptNames.Select(GetScript));
    }
}
