using Pexa.Meta.Models.Loot;

namespace Pexa.Meta.Presenters.Rewards;

/// <summary>Shows a reward: its card, and beside that its amount or its name.</summary>
public sealed class RewardControl : PoolableBaseControl<IRewardPresentationModel>
{
    IPoolableControlsFactory _factory = null!;

    public RectTransform Holder { get; set; } = null!;
    public LabelControl? Count { get; set; }
    public ExtendedImage? CountIcon { get; set; }
    public LabelControl? ItemName { get; set; }

    [States(typeof(RewardDataType))]
    public StateSwitcher? Kinds { get; set; }
    public Button? Touchzone { get; set; }

    public void SetDependency(IPoolableControlsFactory factory) => _factory = factory;

    protected override void OnModelUpdate(IRewardPresentationModel model, CompositeDisposable modelBindings)
    {
        var card = _factory.Create(model.RewardModel, Holder.Object);
        card.Rect.AnchorMin = card.Rect.AnchorMax = card.Rect.Pivot = new Vector2(0.5f);
        card.Rect.AnchoredPosition = Vector2.Zero;
        modelBindings.Add(Disposable.Create(card.Release));

        Count?.SetBindingAndSetActive(model.LabelModel);
        Kinds?.SwitchState(model.RewardData.Type);
        if (Touchzone != null)
            modelBindings.Add(Touchzone.Clicked.Subscribe(_ => model.Click()));

        if (model.RewardModel is StylePointsCardModel points)
        {
            modelBindings.Add(points.CurrencyAnimationHandle.Attach(card.Rect));
            points.ScheduleAnimation();
        }

        ItemName?.SetBindingAndSetActive(NameOf(model.RewardModel));
        CountIcon?.LoadSpriteByPathAndActive(model.LabelModel == null ? null : IconOf(model));
    }

    static LabelModel? NameOf(IPoolablePresentationModel card) =>
        card switch
        {
            ICustomizationCardPresentationModel item => item.Label,
            ProfileCustomizationElementModel element => element.Alias,
            CustomizationRewardModel reward => reward.Label,
            _ => null,
        };

    static string? IconOf(IRewardPresentationModel model) =>
        model.RewardData.Type switch
        {
            RewardDataType.Currency => model.CurrencyIconPath,
            RewardDataType.Customization when model.RewardModel is not CustomizationRewardModel => null,
            _ => model.IconPath,
        };
}
