/*
 * Turns a Loot message into JSON keyed by id and back, so that rule scripts can look up an amount
 * by its key. Writing goes through ShapeOf and reading through LootOf, with Shape as the form
 * between them, and the serializer handles Shape by its plain properties. The way back doesn't
 * restore a message exactly: entries that shared a key come back as one. Rules registers this
 * converter in its settings, so it applies to arguments and results alike.
 */
using Newtonsoft.Json;
using pexaDTO;

namespace Pexa.Servers;

/// <summary>Converts loot to the JSON of the rule scripts, which use maps where the message has lists.</summary>
sealed class LootJson : JsonConverter<Loot>
{
    /// <summary>
    /// The property names are the keys in the JSON, so renaming one changes what scripts see. The
    /// empty defaults let LootOf enumerate a map that a script's result leaves out.
    /// </summary>
    sealed class Shape
    {
        /// <summary>
        /// Amounts are long here, so ShapeOf adds them up itself instead of calling Sums, which
        /// works with int.
        /// </summary>
        public Dictionary<int, long> Currencies { get; init; } = [];
        public Dictionary<int, int> Points { get; init; } = [];
        public Dictionary<int, int> Cards { get; init; } = [];
        public Dictionary<int, int> Shards { get; init; } = [];
        /// <summary>
        /// Maps a hero to a level. Levels aren't added: if a hero is repeated, the first entry
        /// wins.
        /// </summary>
        public Dictionary<int, int> HeroesToUpgrade { get; init; } = [];
        /// <summary>
        /// Ids of entries with the same type are joined in order, and repeated ids are kept.
        /// </summary>
        public Dictionary<int, int[]> Customizations { get; init; } = [];
        public int PrestigeTokenPoints { get; init; }
        public AdPlace AdObject { get; init; }
    }

    public override void WriteJson(JsonWriter writer, Loot? loot, JsonSerializer serializer) =>
        serializer.Serialize(writer, loot == null ? null : ShapeOf(loot));

    public override Loot? ReadJson(
        JsonReader reader,
        Type type,
        Loot? existing,
        bool hasExisting,
        JsonSerializer serializer
    ) => serializer.Deserialize<Shape>(reader) is { } shape ? LootOf(shape) : null;

    // Amounts with the same key are added up, because a tester's loot may repeat a key.
    static Shape ShapeOf(Loot loot) =>
        new()
        {
            Currencies = loot
                .Currencies.GroupBy(part => part.Type)
                .ToDictionary(parts => parts.Key, parts => parts.Sum(part => part.Amount)),
            Points = Sums(loot.Points, part => part.Type, part => part.Amount),
            Cards = Sums(loot.Cards, part => part.HeroId, part => part.Count),
            Shards = Sums(loot.Shards, part => part.HeroId, part => part.Count),
            HeroesToUpgrade = loot
                .HeroesToUpgrade.DistinctBy(part => part.HeroId)
                .ToDictionary(part => part.HeroId, part => part.Level),
            Customizations = loot
                .Customizations.GroupBy(part => part.Type)
                .ToDictionary(parts => parts.Key, parts => parts.SelectMany(part => part.Ids).ToArray()),
            PrestigeTokenPoints = loot.PrestigeTokenPoints,
            AdObject = loot.AdObject,
        };

    /// <summary>
    /// Counts of 2 and 3 for hero 7 become the single entry 7: 5. Sum is checked, so a total beyond
    /// int throws an OverflowException instead of wrapping.
    /// </summary>
    static Dictionary<int, int> Sums<T>(IEnumerable<T> parts, Func<T, int> key, Func<T, int> amount) =>
        parts.GroupBy(key).ToDictionary(group => group.Key, group => group.Sum(amount));

    static Loot LootOf(Shape shape) =>
        new()
        {
            Currencies = { shape.Currencies.Select(part => new Currency { Type = part.Key, Amount = part.Value }) },
            Points = { shape.Points.Select(part => new RoadmapPoints { Type = part.Key, Amount = part.Value }) },
            Cards = { shape.Cards.Select(part => new HeroCard { HeroId = part.Key, Count = part.Value }) },
            Shards = { shape.Shards.Select(part => new HeroShard { HeroId = part.Key, Count = part.Value }) },
            HeroesToUpgrade =
            {
                shape.HeroesToUpgrade.Select(part => new LootHeroToUpgrade { HeroId = part.Key, Level = part.Value }),
            },
            Customizations =
            {
                shape.Customizations.Select(part => new Customization { Type = part.Key, Ids = { part.Value } }),
            },
            PrestigeTokenPoints = shape.PrestigeTokenPoints,
            AdObject = shape.AdObject,
        };
}
