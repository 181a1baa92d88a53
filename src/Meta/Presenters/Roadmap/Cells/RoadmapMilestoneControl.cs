using Pexa.Meta.Models;
using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.Presenters.Roadmap;

/// <summary>A reward on the roadmap. Currencies are shown as a picture, and everything else as a card.</summary>
public sealed class RoadmapMilestoneControl : PoolableBaseControl<IRoadmapMilestonePresentationModel>
{
    [States(typeof(RoadmapMilestoneState))]
    public StateSwitcher Switcher { get; set; } = null!;
    public LabelControl RewardName { get; set; } = null!;
    public Label TargetPoints { get; set; } = null!;
    public CardHolder Card { get; set; } = null!;

    /// <summary>
    /// Holds the card of an item. Such a card contains the item's name, so it also takes up the room of the caption.
    /// </summary>
    public CardHolder Item { get; set; } = null!;

    /// <summary>Holds avatars, frames and backgrounds, which are smaller than cards.</summary>
    public CardHolder Customization { get; set; } = null!;
    public ExtendedImage Resource { get; set; } = null!;
    public Button Touchzone { get; set; } = null!;
    public SceneObject Highlight { get; set; } = null!;
    public PromptButtonsSwitcher PromptButtonsSwitcher { get; set; } = null!;

    protected override void OnModelUpdate(IRoadmapMilestonePresentationModel model, CompositeDisposable modelBindings)
    {
        TargetPoints.Set(model.TargetPoints);
        PlaceReward(model);
        modelBindings.Add(model.State.DistinctUntilChanged().Subscribe(state => Switcher.SwitchState(state)));
        modelBindings.Add(Touchzone.Clicked.Subscribe(_ => model.Click()));
        modelBindings.Add(
            model.IsHighlighted.Subscribe(isHighlighted =>
            {
                Highlight.Active = isHighlighted;
                PromptButtonsSwitcher.Switch(isHighlighted);
            })
        );
    }

    void PlaceReward(IRoadmapMilestonePresentationModel model)
    {
        var card = model.RewardDataType switch
        {
            RewardDataType.Currency => null,
            RewardDataType.HeroShard or RewardDataType.HeroCard or RewardDataType.Customization => model.RewardModel,
            var other => throw new ArgumentOutOfRangeException(nameof(model), other, "The roadmap can't show it."),
        };
        var isSmall = card?.Type == PoolableComponentType.ProfileCustomizationElement;
        var isItem = !isSmall && model.RewardDataType == RewardDataType.Customization;
        RewardName.SetBindingAndSetActive(isItem ? null : model.NameLabel);
        Resource.LoadSpriteByPathAndActive(model.RewardIcon);
        Customization.SetBindingAndSetActive(isSmall ? card : null);
        Item.SetBindingAndSetActive(isItem ? card : null);
        Card.SetBindingAndSetActive(isSmall || isItem ? null : card);
    }
}
