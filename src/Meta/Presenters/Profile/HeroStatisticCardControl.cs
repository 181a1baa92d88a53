/*
 * Fills a player's card from its model and lets the player go through the toys where that is
 * possible. The three statistics and the rank are read once per binding, while name, level,
 * avatar, scenery, border and toys follow streams. BindPickups handles the toys and is the only
 * part that needs the prompt factory.
 */
using Pexa.Meta.Presenters.Cards;
using Pexa.Meta.Presenters.Roadmap;

namespace Pexa.Meta.Presenters.Profile;

/// <summary>Card that presents a player: name, avatar, rank, statistics and a toy.</summary>
public sealed class HeroStatisticCardControl : BaseControl<IHeroStatisticCardModel>
{
    IVirtualPromptButtonFactory _prompts = null!;

    public NamedValueControl TopValue { get; set; } = null!;
    public NamedValueControl MidValue { get; set; } = null!;
    public NamedValueControl BotValue { get; set; } = null!;
    public LabelControl NameLabel { get; set; } = null!;
    public LabelControl RoadmapLevel { get; set; } = null!;
    public RoadmapRankLabelControl Rank { get; set; } = null!;
    public AvatarControl Avatar { get; set; } = null!;
    public ProfileCustomizationControl Scenery { get; set; } = null!;
    public ProfileCustomizationControl Border { get; set; } = null!;
    public PickupCardControl MainPickup { get; set; } = null!;
    public PickupCardControl SecondaryPickup { get; set; } = null!;
    public HeroStatisticCardPickupChangeAnimator Pickups { get; set; } = null!;
    public Button NextPickup { get; set; } = null!;

    /// <summary>
    /// Has to come before the binding of any model other than CoreHeroStatisticCardModel, since
    /// BindPickups then creates a key with the factory.
    /// </summary>
    public void SetDependency(IVirtualPromptButtonFactory prompts) => _prompts = prompts;

    protected override void OnModelUpdate(CompositeDisposable modelBindings)
    {
        TopValue.SetBinding(Model.TopValue);
        MidValue.SetBinding(Model.MidValue);
        BotValue.SetBinding(Model.BotValue);
        Rank.SetBinding(Model.RoadmapRank);
        modelBindings.Add(Model.RoadmapLevel.Subscribe(RoadmapLevel.SetBinding));
        modelBindings.Add(Model.PlayerDisplayName.Subscribe(NameLabel.SetBinding));
        modelBindings.Add(Model.Avatar.Subscribe(Avatar.SetBinding));
        modelBindings.Add(Model.BackgroundPath.Subscribe(Scenery.SetBinding));
        modelBindings.Add(Model.FramePath.Subscribe(Border.SetBinding));
        BindPickups(modelBindings);
    }

    void BindPickups(CompositeDisposable modelBindings)
    {
        // Both toy cards are bound with SetBindingAndSetActive, so a null toy hides its card
        // instead of leaving an empty one.
        modelBindings.Add(Model.Pickup.Subscribe(MainPickup.SetBindingAndSetActive));
        modelBindings.Add(Model.SecondaryPickup.Subscribe(SecondaryPickup.SetBindingAndSetActive));
        modelBindings.Add(Model.OnAnimatePickup.Subscribe(_ => Pickups.ShowChangeAnimation()));

        // In a match the card has only one toy, so nothing can switch to another.
        NextPickup.Object.Active = Model is not CoreHeroStatisticCardModel;
        // Stops before the key is created, so a match card shows no hint for it and answers
        // neither key nor button.
        if (!NextPickup.Object.Active)
            return;

        var hint = new BottomPanelHintInfo("scroll_pickups", ShowBottomPanelHintType.OnlyGamepad);
        var key = _prompts.Create(
            UiKeyCommand.OptionalButton6,
            repeatOnHold: false,
            Object,
            hint,
            ClickSoundType.Common
        );
        // Key and button ask the model for the same step. The card swaps nothing itself: toys and
        // the change animation arrive through the subscriptions above.
        modelBindings.Add(key.OnClick().Subscribe(_ => Model.ScrollPickups()));
        modelBindings.Add(NextPickup.Clicked.Subscribe(_ => Model.ScrollPickups()));
    }
}
