namespace Pexa.Meta.PresentationModels;

public interface IHeroShardPresentationModel : IBaseHeroCardPresentationModel
{
    /// <summary>Null while the count is hidden.</summary>
    IObservable<LabelModel?> ShardLabel { get; }
    bool DisableDecor { get; }

    /// <summary>The player's shards as a share of those that unlock the hero, 0 to 1.</summary>
    float ShardsShare { get; }
}

/// <summary>A card that shows shards of a hero as a reward.</summary>
public sealed class HeroShardRewardPresentationModel(
    IReadOnlyHeroUnitModel unit,
    RaritySettings raritySettings,
    IReadOnlyStateContainer<Player> stateContainer,
    IMediator mediator,
    CardSizeType size,
    bool hideCount
) : HeroPictureCardModel(unit, raritySettings), IHeroShardPresentationModel
{
    public override PoolableComponentType Type => PoolableComponentType.HeroShard;
    public override CardSizeType SizeType { get; set; } = size;
    public bool DisableDecor => hideCount;
    public float ShardsShare => ShareOfShards(mediator);

    public IObservable<LabelModel?> ShardLabel =>
        stateContainer
            .Observe(player => player.GetHeroShardByID(Id)?.Count ?? 0)
            .Select(_ => hideCount ? null : CountShards(mediator));
}
