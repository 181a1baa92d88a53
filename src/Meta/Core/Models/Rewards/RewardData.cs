/*
 * Wraps one piece of loot of any kind, so that a mixed list of rewards can be handled as a single
 * type. The constructor that is called sets both the type tag and the property that carries the
 * value, and neither can be set afterwards. Readers check the tag first and then take the matching
 * property, or call Amount, which makes that choice for them. A new kind of reward therefore needs
 * an enum value, a way to construct it and a case in Amount, which throws for types it doesn't
 * list.
 */
namespace Pexa.Meta.Models.Loot;

public enum RewardDataType
{
    None = 0,
    Currency = 2,
    HeroShard = 3,
    HeroCard = 4,
    StylePoints = 6,
    TokenPoints = 7,
    Customization = 8,
    FandraPassPoints = 9,
    Advertisement = 10,
}

/// <summary>A single item of some loot. Only the property that belongs to <see cref="Type"/> is set.</summary>
public sealed class RewardData
{
    /// <summary>
    /// Leaves the type at None, the enum's zero value, for which Amount returns 0.
    /// </summary>
    public RewardData() { }

    public RewardData(pexaDTO.Currency currency)
    {
        Type = RewardDataType.Currency;
        Currency = currency;
    }

    public RewardData(pexaDTO.HeroCard heroCard, bool isHidden)
    {
        Type = RewardDataType.HeroCard;
        HeroCard = heroCard;
        IsHidden = isHidden;
    }

    public RewardData(pexaDTO.HeroShard heroShard, bool isHidden)
    {
        Type = RewardDataType.HeroShard;
        HeroShard = heroShard;
        IsHidden = isHidden;
    }

    /// <summary>
    /// Wraps exactly one item id, so a kind with ids 5 and 9 takes two rewards.
    /// </summary>
    public RewardData(int customizationType, int id)
    {
        Type = RewardDataType.Customization;
        ProfileCustomization = new() { Type = customizationType, Ids = { id } };
    }

    /// <summary>
    /// Serves the three kinds of points, which share a plain number and are told apart only by the
    /// type. Any other type is logged but still stored, and the points are dropped.
    /// </summary>
    public RewardData(int points, RewardDataType type)
    {
        Type = type;
        if (type == RewardDataType.FandraPassPoints)
            FandraPassPoints = points;
        else if (type == RewardDataType.TokenPoints)
            TokenPoints = points;
        else if (type == RewardDataType.StylePoints)
            StylePoints = points;
        else
            Log.Error($"Wrong reward type: {type}");
    }

    public RewardData(pexaDTO.AdPlace adPlace)
    {
        Type = RewardDataType.Advertisement;
        AdPlacement = adPlace;
    }

    /// <summary>Whether the reward's card hides which hero it is for.</summary>
    public bool IsHidden { get; }

    public RewardDataType Type { get; }
    public pexaDTO.HeroShard? HeroShard { get; }
    public pexaDTO.HeroCard? HeroCard { get; }
    public pexaDTO.Currency? Currency { get; }
    public int StylePoints { get; }
    public int TokenPoints { get; }
    public int FandraPassPoints { get; }
    public pexaDTO.Customization? ProfileCustomization { get; }
    /// <summary>
    /// Not nullable, so for other rewards it holds its default value instead of null; check the
    /// type before reading it.
    /// </summary>
    public pexaDTO.AdPlace AdPlacement { get; }

    /// <summary>Returns the amount of the reward; 0 for rewards that have no amount.</summary>
    public int Amount() =>
        Type switch
        {
            RewardDataType.None or RewardDataType.Customization or RewardDataType.Advertisement => 0,
            RewardDataType.Currency => (int)(Currency?.Amount ?? 0),
            RewardDataType.HeroShard => HeroShard?.Count ?? 0,
            RewardDataType.HeroCard => HeroCard?.Count ?? 0,
            RewardDataType.StylePoints => StylePoints,
            RewardDataType.TokenPoints => TokenPoints,
            RewardDataType.FandraPassPoints => FandraPassPoints,
            _ => throw new ArgumentOutOfRangeException(nameof(Type), Type, "Unhandled Type"),
        };
}
